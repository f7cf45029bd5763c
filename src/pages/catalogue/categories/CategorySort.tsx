import { useCallback, useState } from 'react';
import { Blank } from '@/components/blocks/Blank';
import { showErrors } from '@/components/calls';
import { TitledPage } from '@/components/layout/TitledPage';
import { HandSorted } from '@/components/lists/HandSorted';
import { Loaded } from '@/components/Loaded';
import { openRecord, useOpen } from '@/components/record';
import { useAppNavigation } from '@/core/navigation';
import { useUser } from '@/core/rights/user';
import { t } from '@/core/texts';
import { type CategoryTreeNode, readLevel, storeOrder } from './tree';

interface Props {
  /** The category whose own ones are sorted; absent: the first level. */
  parentId?: string;
  /** The page was left by its arrow. */
  onBack?: () => void;
}
/** The order of the categories on one level. Each move is stored at once. */
export function CategorySort({ parentId, onBack }: Props) {
  const { goBack } = useAppNavigation();
  const { productTypeEditEnable: maySort = false } = useUser().rights;
  const [round, setRound] = useState(0);
  const again = useCallback(() => setRound((was) => was + 1), []);
  const leave = () => {
    onBack?.();
    goBack();
  };
  return (
    <TitledPage title={t('category_sort')} onBack={leave}>
      {maySort ? (
        <Loaded id={String(round)} load={() => readLevel(parentId)}>
          {(rows) => (rows.length ? <Level rows={rows} onRefused={again} /> : <Blank />)}
        </Loaded>
      ) : (
        <Blank title={t('no_related_rights')} />
      )}
    </TitledPage>
  );
}
const idOf = ({ id }: CategoryTreeNode) => id;
const nameOf = ({ name }: CategoryTreeNode) => name;
type Rows = readonly CategoryTreeNode[];
function Level({ rows: first, onRefused }: { rows: Rows; onRefused(): void }) {
  const [order] = useState(() => openRecord(first, {}));
  const rows = useOpen(order, ({ values }) => values);
  const sort = useCallback(
    (rule: (rows: Rows) => Rows) => {
      order.change(rule);
      const store = async () => {
        const answer = await storeOrder(order.get().values.map(idOf));
        if (answer.isSuccess()) return;
        showErrors(answer.fail());
        onRefused(); // what the server holds is in sight again
      };
      void store();
    },
    [order, onRefused],
  );
  return <HandSorted toEnds rows={rows} id={idOf} name={nameOf} onSort={sort} />;
}
