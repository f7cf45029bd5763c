// Which price goods have when they are bought: the one agreed with the supplier, else the last one paid, else the
// unit's own, else the base unit's, else the cost.
import { type Decimal, dividedBy, isPositive, isZero, times } from '@/core/numbers';
import { getUseUnitRateWithAssistIs } from '@/machines/documents/lines/units';
import type { ChainVariant, ProductVariantPsi } from '@/machines/pickers/chainProducts';

type Priced = Pick<ChainVariant, 'agreed_price' | 'last_purchasing_price' | 'cost_price'> & {
  product_variant_psi: ProductVariantPsi;
  use_unit?: string;
  base_unit?: string;
};
const isSet = (price: Decimal | undefined): price is Decimal => !isZero(price);
/** Rounded to 8 decimals, as every price is kept. */
const rounded = (price: Decimal | undefined): Decimal => times(price, 1, 8);

function unitsOf({ product_variant_psi: psi, base_unit, use_unit }: Priced, unit: string) {
  const find = (name?: string) => psi.all_unit_list?.find(({ sub_unit }) => sub_unit === name);
  const base = base_unit || psi.base_unit;
  const chosen = find(unit || use_unit);
  return { chosen, base: find(base), isBase: chosen?.sub_unit === base };
}
const supplierPrice = ({ agreed_price, last_purchasing_price }: Priced) =>
  [agreed_price, last_purchasing_price].find(isSet);

/** Price of one of the unit. A unit that the variant doesn't have costs 0. */
export function getPurchaseUseUnitPrice(row: Priced, unit = '', assist = false): Decimal {
  const { chosen, base, isBase } = unitsOf(row, unit);
  const psi = row.product_variant_psi;
  const agreed = supplierPrice(row);
  if (agreed) return times(agreed, assist ? psi.assist_unit_rate : chosen?.sub_unit_rate, 8);
  if (chosen && isSet(chosen.sub_unit_purchase_price))
    return isBase
      ? times(chosen.sub_unit_purchase_price, chosen.sub_unit_rate, 8)
      : rounded(chosen.sub_unit_purchase_price);
  if (chosen && !isBase && isSet(base?.sub_unit_purchase_price))
    return times(base.sub_unit_purchase_price, chosen.sub_unit_rate, 8);
  if (assist && psi.use_assist_unit_is) {
    const price = isPositive(base?.sub_unit_purchase_price) ? base?.sub_unit_purchase_price : row.cost_price;
    return times(price, psi.assist_unit_rate, 8);
  }
  return times(row.cost_price, chosen?.sub_unit_rate, 8);
}
/** Price of one base unit. */
export function getPurchaseBaseUnitPrice(row: Priced, unit = ''): Decimal {
  const { chosen, base, isBase } = unitsOf(row, unit);
  const agreed = supplierPrice(row);
  if (agreed) return rounded(agreed);
  if (chosen && isSet(chosen.sub_unit_purchase_price))
    return isBase
      ? rounded(chosen.sub_unit_purchase_price)
      : dividedBy(chosen.sub_unit_purchase_price, chosen.sub_unit_rate);
  if (!isBase && isSet(base?.sub_unit_purchase_price)) return rounded(base.sub_unit_purchase_price);
  return rounded(row.cost_price);
}

export interface Purchasable {
  use_unit: string;
  base_unit: string;
  use_unit_rate: Decimal;
  use_unit_price: Decimal;
  base_unit_price: Decimal;
}
/** The variant with the unit in which it is bought, and its prices. */
export function validateItemPrice<V extends Priced>(row: V, assistUnit = false): V & Purchasable {
  const psi = row.product_variant_psi;
  const assist = Boolean(assistUnit && psi.use_assist_unit_is);
  const use_unit = (assist ? psi.use_unit : psi.purchase_unit) ?? '';
  const bought = { ...row, use_unit, base_unit: psi.base_unit };
  return {
    ...bought,
    use_unit_rate: getUseUnitRateWithAssistIs(row, use_unit, assist),
    use_unit_price: getPurchaseUseUnitPrice(bought, '', assist),
    base_unit_price: getPurchaseBaseUnitPrice(bought),
  };
}
export const validateListPrice = <V extends Priced>(rows: readonly V[], assistUnit = false): (V & Purchasable)[] =>
  rows.map((row) => validateItemPrice(row, assistUnit));
