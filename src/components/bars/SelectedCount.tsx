import { t } from '@/core/texts';
import { Text } from '@/kit';

export interface SelectedCountProps {
  /** What kind of things. */
  text: string;
  length: number;
}
/** "已选商品：3" */
export const SelectedCount = ({ text, length }: SelectedCountProps) => (
  <Text size="xs" color="dark" numberOfLines={2} style={{ flexShrink: 1 }}>
    {t('colon', { label: `${t('selected')}${text}`.trim() })}
    <Text size="xs" color="primary" fontWeight="500">
      {length}
    </Text>
  </Text>
);
