// Recipes can be corrected while an order is being written.
import { isEqual } from '@/core/equal';
import { type Keyed, keyBy, mergeAsFields, valuesOf } from '@/machines/forms/merge';
import type { MaterialLine, MaterialShare } from '../records';
import { chooseUnit, withShares } from './materials';

type MaterialFields = Omit<MaterialLine, 'material_detail_list'> & { material_detail_list: Keyed<MaterialShare> };
/** Each material by its id, and in it each share by its product. */
const merger = mergeAsFields<readonly MaterialLine[], Keyed<MaterialFields>>(
  (materials) =>
    keyBy(
      materials.map((line) => ({
        ...line,
        material_detail_list: keyBy(line.material_detail_list ?? [], (share) => share.finished_product_variant_id),
      })),
      (line) => line.product_variant_id,
    ),
  (fields) => valuesOf(fields).map((line) => ({ ...line, material_detail_list: valuesOf(line.material_detail_list) })),
);

/**
 * `before`: what the recipes asked for when the materials were read; `latest`: what they ask for now. What the user has
 * typed, added or removed since stays, and all else follows the recipes.
 */
export function followRecipes(
  materials: readonly MaterialLine[],
  before: readonly MaterialLine[],
  latest: readonly MaterialLine[],
): MaterialLine[] {
  const inChosenUnit = (recipe: MaterialLine): MaterialLine => {
    const { use_unit: unitText, use_unit_rate: unitRate } =
      materials.find((line) => line.product_variant_id === recipe.product_variant_id) ?? recipe;
    if (unitText === recipe.use_unit) return recipe;
    return chooseUnit(recipe, { unitText, unitRate }, { byTheory: true, mayLack: true });
  };
  const recipes = latest.map(inChosenUnit);
  const merged = merger.merge(recipes, { opened: before.map(inChosenUnit), values: materials });
  return merged.map((line) => {
    const { material_detail_list: shares = [] } = line;
    const isMixed = ![...recipes, ...materials].some((one) => isEqual(one, line));
    return isMixed && shares.length ? withShares(line, shares) : line; // the total of typed and new shares
  });
}
