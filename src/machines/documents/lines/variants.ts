// What can be chosen of a product that comes in several variants.
interface Options {
  option1?: string;
  option2?: string;
  option3?: string;
}
interface OptionedProduct {
  title: string;
  product_option_list?: { id: string; name: string }[];
  product_variant_list?: (Options & { deleted?: boolean })[];
}
interface OptionGroup {
  variantTitle: string;
  variantId: string;
  variantValues: string[];
}
const valuesOf = ({ option1 = '', option2 = '', option3 = '' }: Options) => [option1, option2, option3];
/** The values of each option, those of the first live variant, and those of each live variant. @public */
export function variantinfoCollect({
  title,
  product_option_list: options = [],
  product_variant_list: variants = [],
}: OptionedProduct): [groups: OptionGroup[], first: string[], values: string[][]] {
  const liveVariants = variants.filter(({ deleted }) => !deleted).map(valuesOf);
  const groups = options.slice(0, 3).map(({ id, name }, at) => ({
    variantTitle: name,
    variantId: id,
    variantValues: [...new Set(liveVariants.map((values) => values[at] ?? ''))].filter(Boolean),
  }));
  const filledGroups = groups.filter(({ variantValues }) => variantValues.length);
  const first = options.length ? (liveVariants[0] ?? ['', '', '']) : [title];
  return [filledGroups, first, liveVariants.map((values) => values.filter(Boolean))];
}
