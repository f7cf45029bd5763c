// Merges the variants of a product that two people change at once. Which ones stay:
//
//   opened   in the form      stored       merged
//   yes      as opened        deleted      none
//   yes      changed          deleted      a new one, like the user's: a conflict, on which the user decides
//   yes      in any state     yes          both changes, field by field
//   no       added            no           the user's
//   no       added            the same     one, field by field: a lost save has stored it, or a colleague has added it, too
//   no       no               yes          the colleague's
//   no       removed again    yes          none: it is stored only because a lost save had it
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

/** A variant of the form, with the same one in the other versions of the product. */
interface Versions {
  variant: Variant;
  opened?: Variant;
  stored?: Variant;
  /** Absent: all of it is new. */
  changes?: Changes<Variant>;
  /** A lost save has stored it, so it is no colleague's. */
  isOwnSave: boolean;
}
function versionsOf(stored: Variants, { opened, values, unanswered = opened }: Changes<Variants>): Versions[] {
  const openedById = byId(opened);
  const unansweredById = byId(unanswered);
  const storedById = byId(stored);
  const addedVariants = stored.filter(({ id = '' }) => !openedById.has(id));
  return values.map((variant): Versions => {
    const { id = '', deleted } = variant;
    const isNamed = (one: Variant) => titleOf(one) === titleOf(variant);
    const storedTwin = id || deleted ? undefined : addedVariants.find(isNamed);
    if (storedTwin) {
      const isNew = (one: Variant) => !one.id && isNamed(one);
      const before = opened.find(isNew) ?? emptied(variant);
      const sent = unanswered.find(isNew);
      return {
        variant,
        stored: storedTwin,
        changes: { opened: before, values: variant, unanswered: sent ?? before },
        isOwnSave: sent !== undefined && sent !== before,
      };
    }
    const before = openedById.get(id);
    return {
      variant,
      opened: before,
      stored: storedById.get(id),
      changes: before && { opened: before, values: variant, unanswered: unansweredById.get(id) ?? before },
      isOwnSave: false,
    };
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
/** A colleague has deleted the variant, but something other than its values was changed here. */
const isDeletedButChanged = ({ opened, stored, variant }: Versions): boolean =>
  opened !== undefined && !stored && !variant.deleted && !isEqual(withValues(variant, []), withValues(opened, []));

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
export const variantsMerger = {
  merge(stored, changes) {
    const { opened, unanswered = [] } = changes;
    const variants = versionsOf(stored, changes).flatMap((versions): Variant[] => {
      const { variant, stored: storedVariant, changes: variantChanges } = versions;
      if (!variantChanges) return [variant];
      if (storedVariant) return [variantMerger.merge(storedVariant, variantChanges)];
      return isDeletedButChanged(versions) ? [{ ...variant, id: undefined }] : [];
    });
    const knownKeys = new Set([...opened, ...variants].map(variantKeyOf));
    const isFromLostSave = (variant: Variant) => unanswered.some((one) => !one.id && titleOf(one) === titleOf(variant));
    const added = stored
      .filter((variant) => !knownKeys.has(variantKeyOf(variant)))
      .map((variant) => (isFromLostSave(variant) ? { ...variant, deleted: true } : variant));
    return sortLikeStored([...variants, ...added], stored, changes);
  },
  hasConflicts: (stored, changes) =>
    versionsOf(stored, changes).some((versions) => {
      const { stored: storedVariant, changes: variantChanges, isOwnSave } = versions;
      if (isDeletedButChanged(versions)) return true;
      if (!storedVariant || !variantChanges || isOwnSave) return false;
      return variantMerger.hasConflicts(storedVariant, variantChanges);
    }),
  deleted: (stored, changes) =>
    versionsOf(stored, changes)
      .filter(isDeletedButChanged)
      .map(({ variant }) => titleOf(variant)),
} satisfies Merger<Variants>;
