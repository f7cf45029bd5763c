import { t } from '@/core/texts';
import { Text } from '@/kit';
import type { TextProps, TextSize } from '@/kit/Text';

interface MoneyProps extends TextProps {
  size?: Exclude<TextSize, 'inherit'> | number;
}
/** An amount, as it is to be shown, after the sign of money. */
export const Money = ({ size = 'xs', color = 'dark', children, ...text }: MoneyProps) => (
  <Text numberOfLines={1} size={size} color={color} {...text}>
    {t('money_symbol')}
    {children}
  </Text>
);
