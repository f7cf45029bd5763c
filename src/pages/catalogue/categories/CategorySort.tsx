import { useCallback, useState } from 'react';
import { Blank } from '@/components/blocks/Blank';
import { showErrors } from '@/components/calls';
import { TitledPage } from '@/components/layout/TitledPage';
import { HandSorted } from '@/components/lists/HandSorted';
import { Loaded } from '@/components/Loaded';
import type { CategoryTreeNode } from '@/components/products/find';
import { openRecord, useOpen } from '@/components/record';
import { isEqual } from '@/core/equal';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { readLevel, storeMove } from './tree';

interface Props {
  /** The category whose own ones are sorted; absent: the first level. */
  parentId?: string;
  /** The page was left by its arrow. */
  onBack?: () => void;
}
/** The order of the categories on one level. Each move is stored at once. */
export function CategorySort({ parentId, onBack }: Props) {
  const { goBack } = useAppNavigation();
  const [round, setRound] = useState(0);
  const again = useCallback(() => setRound((was) => was + 1), []);
  const leave = () => {
    onBack?.();
    goBack();
  };
  return (
    <TitledPage title={t('category_sort')} onBack={leave}>
      <Loaded id={String(round)} load={() => readLevel(parentId)}>
        {(rows) => (rows.length ? <Level rows={rows} parentId={parentId} onOther={again} /> : <Blank />)}
      </Loaded>
    </TitledPage>
  );
}
const idOf = ({ id }: CategoryTreeNode) => id;
const nameOf = ({ name }: CategoryTreeNode) => name;
type Rows = readonly CategoryTreeNode[];
interface LevelProps extends Pick<Props, 'parentId'> {
  rows: Rows;
  /** The server holds another order than the one in sight. */
  onOther(): void;
}
function Level({ rows: first, parentId, onOther }: LevelProps) {
  const [order] = useState(() => openRecord(first, {}));
  const rows = useOpen(order, ({ values }) => values);
  const sort = useCallback(
    (rule: (rows: Rows) => Rows, moved?: CategoryTreeNode) => {
      order.change(rule);
      const sorted = order.get().values;
      const store = async (id: string) => {
        const answer = await storeMove(parentId ?? '', { moved: id, sorted: sorted.map(idOf) });
        if (!answer.isSuccess()) showErrors(answer.fail());
        else {
          const { data: there } = answer.success();
          if (!there || isEqual(there, order.get().values.map(idOf))) return;
        }
        onOther();
      };
      if (moved) void store(moved.id);
    },
    [order, parentId, onOther],
  );
  return <HandSorted toEnds rows={rows} id={idOf} name={nameOf} onSort={sort} />;
}
