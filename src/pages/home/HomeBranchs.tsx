import { TitledPage } from '@/components';
import type { Choice } from '@/components/kind';
import { Loaded } from '@/components/Loaded';
import { pickSeveral } from '@/components/pickers/choicePage';
import { getAllbranchsByPermission } from '@/core/api/locations';
import { useAppNavigation } from '@/core/navigation';
import { success } from '@/core/server/http';
import { store, useAppInfo } from '@/core/store';
import { changeHomeBranchs } from '@/core/store/home';
import { t } from '@/core/texts';
import { homeScope } from './homeLoads';

const Picker = pickSeveral<Choice, Choice, { stores: readonly Choice[] }>({
  title: 'choose_location',
  load: async ({ stores }) => success({ data: [...stores] }),
  text: ({ name }) => name,
  give: ({ id, name }) => ({ id, name }),
  id: ({ id }) => id,
  search: 'here',
});
async function load() {
  const result = await getAllbranchsByPermission({ offset: 0, limit: 1000, active: true, ...homeScope() });
  if (result.isFail()) return result;
  return success({ data: (result.success().data ?? []).map(({ id, name }): Choice => ({ id, name })) });
}

/** The stores whose figures the home page shows: all of them, until somebody leaves some out. */
export function HomeBranchs() {
  const { goBack } = useAppNavigation();
  const { branchs } = useAppInfo(({ home }) => home.homeBranchs);
  const keep = (chosen: readonly Choice[], all: readonly Choice[]) => {
    const type = chosen.length > 1 ? 'multi' : 'one';
    // All are not named one by one: a long chain's names don't fit into a question.
    store.dispatch(changeHomeBranchs(chosen.length < all.length ? { type, branchs: chosen } : {}));
  };
  return (
    <Loaded<readonly Choice[]>
      id="stores"
      load={load}
      frame={(waiting) => (
        <TitledPage title={t('choose_location')} onBack={goBack}>
          {waiting}
        </TitledPage>
      )}
    >
      {(stores) => (
        <Picker
          stores={stores}
          selected={branchs?.length ? branchs : stores}
          required
          onComplete={(chosen) => keep(chosen, stores)}
        />
      )}
    </Loaded>
  );
}
