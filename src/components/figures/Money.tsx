import { createContext, useContext } from 'react';
import { t } from '@/core/texts';
import { Text, type TextProps, type TextSize } from '@/kit';
import { sizeNamed } from '@/kit/Text';

interface MoneyProps extends TextProps {
  size?: Exclude<TextSize, 'inherit'> | number;
}
/** For pages that write another currency sign than the rest of the app. */
export const MoneySign = createContext<string | undefined>(undefined);
export const useMoneySign = (): string => useContext(MoneySign) ?? t('money_symbol');

/** An amount, as it is to be shown, after a smaller currency sign. */
export const Money = ({ size = 'xs', color = 'dark', children, ...text }: MoneyProps) => (
  <Text numberOfLines={1} size={size} color={color} {...text}>
    <Text size={sizeNamed(size) * 0.76} color={false} fontWeight={text.fontWeight}>
      {useMoneySign()}
    </Text>
    {children}
  </Text>
);
