import { t, type TextKey } from '@/core/texts';

/** "调出门店：余杭配送中心" */
export const labelledText = (label: TextKey, value: string | undefined): string =>
  `${t('colon', { label: t(label) })}${value ?? ''}`;
