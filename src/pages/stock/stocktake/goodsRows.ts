// What the phone keeps of a store's goods: one variant as rows of the local tables.
import {
  type TableRows,
  TOVI_CHAIN_PRODUCT,
  TOVI_CHAIN_PRODUCT_UNIT,
  TOVI_CHAIN_PRODUCT_USE_UNIT_LIST,
  TOVI_CHAIN_PRODUCT_VARIANT_BARCODE,
} from '@/core/database';
import type { VariantRecord, SubUnit } from '@/machines/pickers/chainProducts';

const productRow = (variant: VariantRecord) => {
  const psi = variant.product_variant_psi as VariantRecord['product_variant_psi'] | undefined;
  return {
    ...variant,
    title: variant.product_title,
    product_type_id: psi?.item_type_id,
    status: variant.product_status,
    shorthand_character: psi?.shorthand_character,
    first_character: psi?.first_character,
    stop_purchase_is: psi?.stop_purchase_is ?? false,
    stop_sell_is: psi?.stop_sell_is ?? false,
    disuse_is: variant.product_status !== 'ACTIVE',
    sku: psi?.item_code,
    product_variant_image: variant.product_variant_image?.src,
    inventory_check_type: psi?.inventory_check_type,
    spec: psi?.spec ?? '',
  };
};
const unitRow = ({ id, product_variant_psi: psi }: VariantRecord) => ({
  merchant_id: '',
  sub_unit1: '',
  sub_unit_rate1: '',
  sub_unit2: '',
  sub_unit_rate2: '',
  assist_unit: '',
  assist_unit_rate: '',
  base_unit_chain_is: true,
  sub_unit1_chain_is: true,
  sub_unit2_chain_is: true,
  use_assist_unit_is: false,
  assist_unit_chain_is: false,
  inventory_unit: '',
  created_at: '',
  use_unit: '',
  item_type_name: '',
  ...psi,
  product_id: id,
});
/** Every code that a scanner may read for a variant. */
const codesOf = ({ barcode, multi_bar_code }: VariantRecord): string[] => [
  ...new Set([barcode ?? '', ...(multi_bar_code ?? '').split(',')].map((code) => code.trim()).filter(Boolean)),
];

/** A variant without units is kept without them. */
export function goodsRows(variants: readonly VariantRecord[]): TableRows[] {
  const withUnits = variants.filter((one) => one.product_variant_psi as unknown);
  return [
    [TOVI_CHAIN_PRODUCT, variants.map(productRow)],
    [TOVI_CHAIN_PRODUCT_UNIT, withUnits.map(unitRow)],
    [
      TOVI_CHAIN_PRODUCT_USE_UNIT_LIST,
      withUnits.flatMap(({ id, product_variant_psi: psi }) =>
        (psi.all_unit_list ?? []).map((unit: Partial<SubUnit>) => ({
          product_id: id,
          sub_unit: unit.sub_unit ?? '',
          sub_unit_rate: unit.sub_unit_rate ?? '',
        })),
      ),
    ],
    [
      TOVI_CHAIN_PRODUCT_VARIANT_BARCODE,
      variants.flatMap((variant) =>
        codesOf(variant).map((barcode, barcode_num) => ({
          product_variant_id: variant.id,
          barcode_num,
          product_id: variant.id,
          merchant_id: variant.merchant_id ?? '',
          barcode,
          created_at: variant.created_at ?? '',
          updated_at: variant.updated_at ?? '',
        })),
      ),
    ],
  ];
}
