import type { Choice } from '@/components/kind';
import { pickSeveral, type Several } from '@/components/pickers/choicePage';
import { getAllbranchsByPermission } from '@/core/api/locations';
import { store, useAppInfo } from '@/core/store';
import { changeHomeBranchs } from '@/core/store/home';
import { homeScope } from './homeLoads';

let count = 0;
const Picker = pickSeveral<Choice, Choice>({
  title: 'choose_location',
  load: async ({ offset, limit }) => {
    const result = await getAllbranchsByPermission({ offset, limit, active: true, ...homeScope() });
    if (result.isSuccess()) count = result.success().data.length;
    return result;
  },
  text: ({ name }) => name,
  give: ({ id, name }) => ({ id, name }),
  id: ({ id }) => id,
  search: 'here',
}) as (parameters: Several<Choice>) => React.ReactElement;

/** The stores whose figures the home page shows; none means all. */
export function HomeBranchs() {
  const { branchs = [] } = useAppInfo(({ home }) => home.homeBranchs);
  const keep = (chosen: readonly Choice[]) => {
    const type = chosen.length === count ? 'all' : chosen.length > 1 ? 'multi' : 'one';
    store.dispatch(changeHomeBranchs(chosen.length ? { type, branchs: chosen } : {}));
  };
  return <Picker selected={branchs} onComplete={keep} />;
}
