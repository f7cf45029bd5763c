import { useCallback } from 'react';
import type { BarButton } from '@/components/bars/BottomBar';
import { IconButton } from '@/components/blocks/IconButton';
import { useCall, usePress } from '@/components/calls';
import type { Choice } from '@/components/kind';
import { FilteredList } from '@/components/lists/FilteredList';
import { useListFilter } from '@/components/lists/filter';
import type { ListFilter, RecordList } from '@/components/lists/list';
import { PlaceShown } from '@/components/lists/PlaceShown';
import { SwipeRow } from '@/components/lists/SwipeRow';
import type { Ticks } from '@/components/lists/ticks';
import { chooseStore } from '@/components/pickers/choose';
import {
  requestDistributedLocationBytemplateId,
  requestOrderTemplateList,
  type RequestTemplate,
} from '@/core/api/templates';
import { systemLog } from '@/core/journal/systemLog';
import { useAppNavigation } from '@/core/navigation';
import { useUser } from '@/core/rights/user';
import { t } from '@/core/texts';
import { deleteTemplates, sendTemplates, setStores } from './actions';
import { TemplateCard } from './TemplateCard';
import { isOwnOfHead } from './template';

interface TemplateFilter extends ListFilter {
  /** Whose templates; absent: those of where the user works. */
  location?: Choice;
}
const templates: RecordList<RequestTemplate, TemplateFilter> = {
  title: 'request_order_template',
  start: { text: '' },
  id: ({ id }) => id,
  async find({ text, location, offset, limit }, { locationId }) {
    const startOperateConsumeTime = Date.now();
    const found = await requestOrderTemplateList({
      offset,
      limit,
      location_id: location?.id ?? locationId,
      sort_order: 'TEMPLATE_NO_DESC',
      cal_create_source_is: true,
      query_name: text || undefined,
    });
    const operate_func = t('request_order_template');
    const data = { operate_cmd: t('check'), operate_content: t('check') + operate_func, operate_func };
    if (found.isSuccess()) systemLog({ data, startOperateConsumeTime });
    return found;
  },
  search: 'search_templates',
  nothing: 'no_templates',
};

/** The templates of the headquarters or of a store. */
export function TemplateList({ wish }: { wish?: string }) {
  const user = useUser();
  const { navigate } = useAppNavigation();
  const [filter, setFilter] = useListFilter(templates.start, wish);
  const shownId = filter.location?.id ?? user.locationId;
  const ofHead = isOwnOfHead(user, shownId);
  const mayDelete = Boolean(user.rights.requestOrderTemplateDeleteEnable);
  const [press] = usePress<true>();
  const [call] = useCall();

  const chooseLocation = async () => {
    const { location = { id: user.locationId, name: user.locationName } } = filter;
    const chosen = await chooseStore({ selected: location, chain_professional_is: true });
    if (!chosen) return;
    const { id, name } = chosen;
    setFilter({ ...filter, location: id === user.locationId ? undefined : { id, name } });
  };
  const open = useCallback(
    ({ id }: RequestTemplate) => navigate('requestTemplateDetail', { id, shownId }),
    [navigate, shownId],
  );
  const manage = useCallback(
    (template: RequestTemplate) =>
      call(() => requestDistributedLocationBytemplateId(template.id, { offset: 0, limit: 1000 }), {
        title: '获取门店要货模板下发门店失败',
        loading: t('loading_data'),
        done: ({ data }) =>
          navigate('multipleDistributeLocation', {
            title: t('stores_of_template'),
            held: data,
            selected: data.map(({ location_id: id, name }) => ({ id, name })),
            onComplete: (stores) => setStores(template, data, stores),
          }),
      }),
    [call, navigate],
  );
  const remove = useCallback(
    (chosen: readonly RequestTemplate[], done: () => void, changed = done) =>
      void press(true, async () => {
        const outcome = await deleteTemplates(chosen, shownId, ofHead);
        if (outcome === 'done') done();
        else if (outcome) changed();
      }),
    [press, shownId, ofHead],
  );
  const card = useCallback(
    (template: RequestTemplate, ticks: Ticks<RequestTemplate> | undefined, changed: () => void) => (
      <SwipeRow
        id={template.id}
        name={template.template_name}
        label={t('delete')}
        disabled={!mayDelete || ticks !== undefined}
        onPress={() => remove([template], changed)}
      >
        <TemplateCard template={template} ticks={ticks} onOpen={open} onManage={ofHead ? manage : undefined} />
      </SwipeRow>
    ),
    [open, manage, ofHead, mayDelete, remove],
  );
  const send = (chosen: readonly RequestTemplate[], done: () => void): BarButton => ({
    text: t('send_to_stores'),
    onPress: () =>
      navigate('multipleDistributeLocation', {
        onComplete: async (stores) => {
          const sent = await sendTemplates(chosen, stores);
          if (sent) done();
          return sent;
        },
      }),
  });
  const removal = (chosen: readonly RequestTemplate[], done: () => void, changed: () => void): BarButton => ({
    text: t('delete'),
    kind: 'quiet',
    onPress: () => remove(chosen, done, changed),
  });
  const actions = [...(mayDelete ? [removal] : []), ...(ofHead ? [send] : [])];
  return (
    <FilteredList
      list={templates}
      filter={filter}
      onFilter={setFilter}
      row={card}
      beside={
        user.place !== 'COMMON' && (
          <PlaceShown name={filter.location?.name ?? user.locationName} onPress={() => void chooseLocation()} />
        )
      }
      right={
        // A new one is always for where the user works.
        shownId === user.locationId && (
          <IconButton icon="plus" label={t('add_template')} onPress={() => navigate('requestTemplateDetail', {})} />
        )
      }
      several={
        actions.length
          ? { label: 'batch', buttons: (chosen, ...after) => actions.map((action) => action(chosen, ...after)) }
          : undefined
      }
    />
  );
}
