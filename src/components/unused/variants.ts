export interface ProductOption {
  id: string;
  name: string;
  /** From 1. */
  position: number;
  product_option_value_list?: readonly string[];
}
export interface VariantOptions {
  option1?: string;
  option2?: string;
  option3?: string;
}
/** Whether some variant has this value together with what is chosen of the other options. */
export function choosable(
  options: readonly ProductOption[],
  variants: readonly VariantOptions[],
  chosen: readonly string[],
  at: number,
  value: string,
): boolean {
  const combination = options.map((_, option) => (option === at ? value : (chosen[option] ?? '')));
  return variants.some(({ option1, option2, option3 }) =>
    combination.every(
      (chosenValue, option) => chosenValue === '' || chosenValue === [option1, option2, option3][option],
    ),
  );
}
