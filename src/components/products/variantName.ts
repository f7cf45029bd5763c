/** Product and variant in one; a single variant is called like its product. */
export const variantName = (title = '', variant = ''): string =>
  [title, variant !== title && variant].filter(Boolean).join(' ');
