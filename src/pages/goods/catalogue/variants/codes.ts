// Several barcodes of one variant: typed, or scanned one after another.
import { scanCode } from '@/components/scan/scanCode';
import { t } from '@/core/texts';
import type { FormKind } from '@/machines/forms/description';
import { handBack } from '@/machines/forms/handBack';
import type { CatalogProductVariant } from '../product';
import { removeButton } from './removeButton';

export interface Codes {
  data?: readonly string[];
  /** Further variants: none of their codes may be taken. */
  multVarient?: readonly CatalogProductVariant[];
  onConfirm: (codes: string[]) => void;
}
interface WrittenCodes {
  codes: readonly string[];
  taken: readonly string[];
}
const without = (at: number) => (form: WrittenCodes) => ({ ...form, codes: form.codes.filter((_, n) => n !== at) });
/** A scanned code goes where one is missing. */
const withCode = (code: string) => (form: WrittenCodes) => {
  if (form.codes.includes(code) || form.taken.includes(code)) return t('barcode_repeated');
  const emptyIndex = form.codes.indexOf('');
  return {
    ...form,
    codes: form.codes.toSpliced(emptyIndex < 0 ? form.codes.length : emptyIndex, emptyIndex < 0 ? 0 : 1, code),
  };
};
export const codesForm: FormKind<WrittenCodes, Codes> = {
  title: () => t('pin_mult_code'),
  load: ({ data = [], multVarient = [] }) => ({
    codes: data.length ? data : [''],
    taken: multVarient.flatMap(({ multi_bar_code: codes }) => codes.split(',')).filter(Boolean),
  }),
  cards: [
    {
      title: 'variant_codes',
      titleButton: {
        label: 'scan_code_recognition',
        async onPress() {
          const code = await scanCode();
          return code ? withCode(code.replaceAll(',', '')) : undefined;
        },
      },
      rows: [
        {
          count: ({ codes }) => codes.length,
          create: (at) => ({
            label: () => t('barcode_number', { number: at + 1 }),
            kind: 'text',
            inputType: 'code',
            max: 30,
            strip: /[^!-~]|,/g, // they are stored in one text, between commas
            placeholder: 'please_input_multiple_codes',
            getValue: ({ codes }) => codes[at],
            setValue: (form, code) => ({ ...form, codes: form.codes.map((barcode, n) => (n === at ? code : barcode)) }),
            validate: ({ codes, taken }) => {
              const code = codes[at] ?? '';
              return code && (codes.indexOf(code) < at || taken.includes(code)) ? t('barcode_repeated') : undefined;
            },
            Suffix: removeButton<WrittenCodes>({
              name: ({ codes }) => `${t('delete')} ${codes[at] || t('barcode_number', { number: at + 1 })}`,
              when: ({ codes }) => codes.length > 1 || codes[at] !== '',
              press: async () => without(at),
            }),
          }),
        },
      ],
      addButton: { label: 'add', onPress: (form) => ({ ...form, codes: [...form.codes, ''] }) },
    },
  ],
  actions: [handBack(({ codes }, { onConfirm }) => onConfirm(codes.filter(Boolean)), { label: 'confirm' })],
};
