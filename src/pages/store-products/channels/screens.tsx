import { useMemo } from 'react';
import { formPage } from '@/components/forms/FormPage';
import { Loaded } from '@/components/Loaded';
import type { Choice } from '@/components/kind';
import { TitledPage } from '@/components/layout/TitledPage';
import { ListPage } from '@/components/lists/ListPage';
import { firstStore, type Who } from '@/components/reports';
import { useWho } from '@/components/reports/who';
import { useAppNavigation } from '@/core/navigation';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import type { ChannelSource } from '../saleChannels';
import { storeProduct } from './detail';
import { channelProducts } from './listing';

interface ListProps {
  who: Who;
  first?: Choice;
  wish?: string;
}
function Products({ who, first, wish }: ListProps) {
  const kind = useMemo(() => channelProducts(who, first), [who, first]);
  return <ListPage of={kind} wish={wish} />;
}
/** Begins with the own store, or with the first that somebody of a region or the headquarters may see. */
export function LocationProduct({ wish }: { wish?: string }) {
  const { goBack } = useAppNavigation();
  const who = useWho();
  const { id, name = '' } = useAppInfo(({ location }) => location);
  const { store, storeName = '' } = who;
  const known = store ? { id: store, name: storeName } : id ? { id, name } : undefined;
  return (
    <Loaded
      id="first store"
      now={known && { places: [known] }}
      load={() => firstStore(who)}
      frame={(waiting) => (
        <TitledPage title={t('location_product')} onBack={goBack}>
          {waiting}
        </TitledPage>
      )}
    >
      {({ places }) => <Products who={who} first={places[0]} wish={wish} />}
    </Loaded>
  );
}

/** A list of products without their categories, where another page has chosen the store and the channel. */
export function LocationProductSearch({
  source,
  location,
  wish,
}: {
  source?: ChannelSource;
  location?: Choice;
  wish?: string;
}) {
  const who = useWho();
  const kind = useMemo(() => {
    const all = channelProducts(who, location);
    const start = { ...all.start, channel: source ?? all.start.channel };
    return { ...all, title: 'product_search' as const, start, rail: undefined, place: undefined };
  }, [who, location, source]);
  return <ListPage of={kind} wish={wish} />;
}
const StoreProduct = formPage(storeProduct);
export { StoreProduct as ProductDetail, StoreProduct as ProductSpecification };
