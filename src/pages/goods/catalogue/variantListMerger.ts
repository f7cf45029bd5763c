// Merges the variants of a product that two people change at once. Which ones stay:
//
//   opened   in the form      stored       `Match`    merged
//   yes      as opened        deleted      deleted    none
//   yes      changed          deleted      deleted    a new one, like the user's: a conflict, on which the user decides
//   yes      in any state     yes          stored     both changes, field by field
//   no       added            the same     stored     one, field by field: a lost save stored it, or a colleague added it, too
//   no       added            no           onlyHere   the user's
//   no       no               yes          -          the colleague's
//   no       removed again    yes          -          none: it is stored only because a lost save had it
import { isEqual } from '@/core/equal';
import type { Changes, Merger } from '@/machines/forms/merge';
import { isSorted } from './mergeLists';
import type { CatalogProductVariant, PriceEntry } from './product';
import { variantMerger } from './variantMerger';
import { newVariant, OPTION_FIELDS, titleOf, withValues } from './variants';

type Variant = CatalogProductVariant;
type Variants = readonly Variant[];
/** Identifies a variant: by its id or, before it is saved for the first time, by its values. */
export const variantKeyOf = (variant: Variant): string => variant.id || titleOf(variant);
const byId = (variants: Variants) => new Map(variants.flatMap((one) => (one.id ? [[one.id, one] as const] : [])));

/** What has become of a variant of the form on the server: a row of the table, or several. */
type Match =
  | { is: 'onlyHere'; variant: Variant }
  | { is: 'stored'; stored: Variant; changes: Changes<Variant>; isFromLostSave: boolean }
  | { is: 'deleted'; variant: Variant; isChangedHere: boolean };

function matchVariants(stored: Variants, { opened, values, unanswered = opened }: Changes<Variants>): Match[] {
  const [openedById, unansweredById, storedById] = [byId(opened), byId(unanswered), byId(stored)];
  const storedSince = stored.filter(({ id = '' }) => !openedById.has(id));

  const matchOpened = (variant: Variant, before: Variant): Match => {
    const { id = '' } = before;
    const storedVariant = storedById.get(id);
    if (storedVariant) {
      const changes = { opened: before, values: variant, unanswered: unansweredById.get(id) ?? before };
      return { is: 'stored', stored: storedVariant, changes, isFromLostSave: false };
    }
    // Its values don't count: they also change with the options.
    const isChangedHere = !variant.deleted && !isEqual(withValues(variant, []), withValues(before, []));
    return { is: 'deleted', variant, isChangedHere };
  };
  const matchAdded = (variant: Variant): Match => {
    const hasSameValues = (one: Variant) => titleOf(one) === titleOf(variant);
    const storedVariant = storedSince.find(hasSameValues);
    if (!storedVariant) return { is: 'onlyHere', variant };
    const isSameAdded = (one: Variant) => !one.id && hasSameValues(one);
    const before = opened.find(isSameAdded) ?? emptied(variant);
    const sent = unanswered.find(isSameAdded) ?? before;
    const changes = { opened: before, values: variant, unanswered: sent };
    return { is: 'stored', stored: storedVariant, changes, isFromLostSave: sent !== before };
  };
  return values.map((variant) => {
    const before = openedById.get(variant.id ?? '');
    if (before) return matchOpened(variant, before);
    // Only a variant without an id was added in the form. Any other that wasn't opened stays as it is.
    return variant.id || variant.deleted ? { is: 'onlyHere', variant } : matchAdded(variant);
  });
}
/** The new variant before anybody filled it in. Figures of its stock are only filled in where the stock is managed. */
function emptied(variant: Variant): Variant {
  const { title, position, level_list, right_card_list, inventory_item: stock } = variant;
  const withoutPrices = <E extends PriceEntry>(entries: readonly E[]) =>
    entries.map((entry) => (entry.price ? { ...entry, price: '' } : entry));
  return {
    ...withValues(
      newVariant(),
      OPTION_FIELDS.map((field) => variant[field]),
    ),
    title,
    position,
    level_list: withoutPrices(level_list),
    right_card_list: withoutPrices(right_card_list),
    inventory_item: { ...(!stock.tracked && stock), cost: '', tracked: false },
  };
}
/** The variants get the order that a colleague has made, unless they were sorted here, too. */
function sortLikeStored(variants: Variant[], stored: Variants, { opened, values }: Changes<Variants>): Variant[] {
  const idsOf = (list: Variants) => list.flatMap(({ id }) => id ?? []);
  const storedIds = idsOf(stored);
  if (!isSorted(idsOf(opened), storedIds) || !isEqual(idsOf(opened), idsOf(values))) return variants;
  const positions = new Map(storedIds.map((id, at) => [id, at]));
  const positionOf = ({ id = '' }: Variant) => positions.get(id) ?? positions.size;
  return variants.toSorted((a, b) => positionOf(a) - positionOf(b));
}

/** All versions must have the values of their variants in the same order of options. */
export const variantListMerger = {
  merge(stored, changes) {
    const { opened, unanswered = [] } = changes;
    const variants = matchVariants(stored, changes).flatMap((match): Variant[] => {
      switch (match.is) {
        case 'onlyHere':
          return [match.variant];
        case 'stored':
          return [variantMerger.merge(match.stored, match.changes)];
        case 'deleted':
          return match.isChangedHere ? [{ ...match.variant, id: undefined }] : [];
      }
    });
    // The last two rows of the table.
    const knownKeys = new Set([...opened, ...variants].map(variantKeyOf));
    const isFromLostSave = (variant: Variant) => unanswered.some((one) => !one.id && titleOf(one) === titleOf(variant));
    const notInForm = stored
      .filter((variant) => !knownKeys.has(variantKeyOf(variant)))
      .map((variant) => (isFromLostSave(variant) ? { ...variant, deleted: true } : variant));
    return sortLikeStored([...variants, ...notInForm], stored, changes);
  },
  hasConflicts: (stored, changes) =>
    matchVariants(stored, changes).some((match) => {
      switch (match.is) {
        case 'onlyHere':
          return false;
        case 'stored':
          return !match.isFromLostSave && variantMerger.hasConflicts(match.stored, match.changes);
        case 'deleted':
          return match.isChangedHere;
      }
    }),
  deleted: (stored, changes) =>
    matchVariants(stored, changes).flatMap((match) =>
      match.is === 'deleted' && match.isChangedHere ? titleOf(match.variant) : [],
    ),
} satisfies Merger<Variants>;
