import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { SortableLevel } from '@/machines/lists/SortableLevel';
import { categoryOrder, readLevel } from './tree';

/** The order of the categories below one, or of the first level. */
export function SortClassify({ parent }: { parent?: string }) {
  const { goBack } = useAppNavigation();
  return (
    <TitledPage title={t('sort_classify')} onBack={goBack}>
      <SortableLevel parent={parent} read={readLevel} order={categoryOrder} />
    </TitledPage>
  );
}
