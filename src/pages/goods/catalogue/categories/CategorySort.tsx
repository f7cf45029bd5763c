import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { SortableLevel } from '@/machines/lists/SortableLevel';
import { categoryOrder, readLevel } from './tree';

interface Props {
  /** The category whose own ones are sorted; absent: the first level. */
  parentId?: string;
  /** The page was left by its arrow. */
  onBack?: () => void;
}
/** The order of the categories on one level. */
export function CategorySort({ parentId, onBack }: Props) {
  const { goBack } = useAppNavigation();
  const leave = () => {
    onBack?.();
    goBack();
  };
  return (
    <TitledPage title={t('category_sort')} onBack={leave}>
      <SortableLevel parent={parentId} read={readLevel} order={categoryOrder} />
    </TitledPage>
  );
}
