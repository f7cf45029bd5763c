import { pickOne } from '@/components/pickers/choicePage';
import { queryUnit } from '../api';

interface Unit {
  name: string;
}
const Units = pickOne<Unit, Unit>({
  title: 'choose_unit',
  search: 'here',
  load: queryUnit,
  text: ({ name }) => name,
  give: (unit) => unit,
  id: ({ name }) => name,
});
/** The library of units. `data`: the one that is chosen by now. */
export const ChooseUnit = ({ data, onChange }: { data?: string; onChange: (list: Unit[]) => void }) => (
  <Units marked={data} onComplete={(unit) => onChange([unit])} />
);
