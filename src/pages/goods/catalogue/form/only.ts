// A product without options has one variant. Its rows stand in the product's own cards.
import { type Place, rowIn } from '@/machines/forms/entries';
import type { Each, Row } from '@/machines/forms/kind';
import { onlyVariant } from '../saved';
import type { OpenVariant } from '../variants/variantRows';
import type { Entry } from './entry';

const only: Place<Entry, OpenVariant> = {
  // What documents count can't be uncounted here. Stores have no say in it at all.
  get: (now) => ({ ...onlyVariant(now), tracks_for_good: Boolean(now.only.counted || now.learnt.place) }),
  put(now, part) {
    const { tracks_for_good: _, pictures: _pictures, ...variant } = part;
    const { location_price_min, location_price_max } = variant;
    return { ...now, location_price_min, location_price_max, only: variant };
  },
};
export const ofOnly = (row: Row<OpenVariant>): Row<Entry> => rowIn<Entry, OpenVariant>(only, row);
export const eachOfOnly = ({ count, make }: Each<OpenVariant, Row<OpenVariant>>): Each<Entry, Row<Entry>> => ({
  count: (now) => count(now.only),
  make: (at, now) => ofOnly(make(at, now.only)),
});
