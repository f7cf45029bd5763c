import type { ReactNode } from 'react';
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { plus } from '@/core/numbers';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { error_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { BottomBar } from '../bars/BottomBar';
import { SelectedCount, type SelectedCountProps } from '../bars/SelectedCount';
import { Button, type ButtonProps } from '../buttons/Button';
import { Money } from '../figures';

interface BottomViewPanelProps {
  onConfirm?: () => void;
  confirmText?: string;
  disabled?: boolean;
  isSingleButton?: boolean;
  buttonStyle?: StyleProp<ViewStyle>;
  customLeftContent?: ReactNode;
  customAllSelectContent?: ReactNode;
  defaultLeftContent?: SelectedCountProps;
  isDelAndSave?: boolean;
  leftText?: string;
  rightText?: string;
  onLeftClick?: () => void;
  onRightClick?: () => void;
  rightDisabled?: boolean;
  leftBtnStyle?: StyleProp<ViewStyle>;
  leftTextStyle?: StyleProp<TextStyle>;
}

/** A choice to confirm, one button, or delete and save. */
export function BottomViewPanel({
  onConfirm,
  confirmText,
  disabled,
  isSingleButton,
  buttonStyle,
  customLeftContent,
  customAllSelectContent,
  defaultLeftContent,
  isDelAndSave,
  leftText = t('delete'),
  rightText = t('save'),
  onLeftClick,
  onRightClick,
  rightDisabled,
  leftBtnStyle,
  leftTextStyle,
}: BottomViewPanelProps) {
  if (isSingleButton)
    return (
      <BottomBar
        buttons={[{ text: confirmText ?? t('confirm'), onPress: onConfirm, disabled, flex: 1, style: buttonStyle }]}
      />
    );
  if (isDelAndSave)
    return (
      <BottomBar
        buttons={[
          {
            text: leftText,
            onPress: onLeftClick,
            kind: 'danger',
            flex: 1,
            style: leftBtnStyle,
            textStyle: leftTextStyle,
          },
          { text: rightText, onPress: onRightClick, disabled: rightDisabled, flex: 1 },
        ]}
      />
    );
  return (
    <BottomBar
      left={
        <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 }}>
          {customLeftContent ?? customAllSelectContent}
          {defaultLeftContent && <SelectedCount {...defaultLeftContent} />}
        </View>
      }
      buttons={[{ text: confirmText ?? t('confirm'), onPress: onConfirm, disabled }]}
    />
  );
}

interface ButtonGroupProps {
  custom?: ReactNode;
  leftText?: string;
  leftDisabled?: boolean;
  onLeftClick?: () => void;
  centerText?: string;
  onCenterClick?: () => void;
  rightText?: string;
  rightDisabled?: boolean;
  onRightClick?: () => void;
  /** 1: the left button is outlined; any other number: it is red. */
  styleType?: number;
}

/** Only buttons with an action are shown. */
const groupButtons = ({
  leftText = t('delete'),
  leftDisabled,
  onLeftClick,
  centerText = t('archived'),
  onCenterClick,
  rightText = t('save'),
  rightDisabled,
  onRightClick,
  styleType = 1,
}: ButtonGroupProps): ButtonProps[] => {
  const buttons: ButtonProps[] = [
    { text: leftText, onPress: onLeftClick, disabled: leftDisabled, kind: styleType === 1 ? 'second' : 'danger' },
    {
      text: centerText,
      onPress: onCenterClick,
      disabled: rightDisabled,
      kind: ['存档', t('archived')].includes(centerText) ? 'danger' : 'primary',
    },
    { text: rightText, onPress: onRightClick, disabled: rightDisabled },
  ];
  return buttons.filter(({ onPress }) => onPress).map((button) => ({ ...button, flex: 1 }));
};

/** Up to three buttons of equal width in a row. */
export const ButtonGroup = ({ custom, ...group }: ButtonGroupProps) => (
  <View style={{ flex: 1, flexDirection: 'row', gap: scaleSize(10) }}>
    {custom ?? groupButtons(group).map((button) => <Button key={button.text} {...button} />)}
  </View>
);

export const BottomButtonGroup = ({
  customLeft,
  customGroup,
  defaultGroupProps = {},
}: {
  customLeft?: ReactNode;
  customGroup?: ReactNode;
  defaultGroupProps?: ButtonGroupProps;
}) => <BottomBar left={customLeft}>{customGroup ?? <ButtonGroup {...defaultGroupProps} />}</BottomBar>;

interface Line {
  [field: string]: unknown;
}

interface BottomButtonPanelProps {
  onConfirm?: () => void;
  confirmText?: string;
  disabled?: boolean;
  currentProductList?: readonly Line[];
  customLeftInfo?: { money?: string; allCount?: string | number; productCount?: string | number };
  isShowMoney?: boolean;
  isShowAllCount?: boolean;
  isShowProductCount?: boolean;
  customLeftView?: ReactNode;
  customRightView?: ReactNode;
  leftStyle?: StyleProp<ViewStyle>;
}

const sumOf = (lines: readonly Line[], ...fields: string[]): string =>
  lines.reduce((sum, line) => plus(sum, line[fields.find((field) => line[field] !== undefined) ?? ''] as string), '0');

/** The bar of product choices and documents: money, kinds and pieces at the left. */
export function BottomButtonPanel({
  onConfirm,
  confirmText = t('confirm'),
  disabled,
  currentProductList = [],
  customLeftInfo = {},
  isShowMoney = true,
  isShowAllCount = true,
  isShowProductCount = true,
  customLeftView,
  customRightView,
  leftStyle,
}: BottomButtonPanelProps) {
  const {
    money = sumOf(currentProductList, 'money'),
    allCount = sumOf(currentProductList, 'use_unit_qty', 'qty'),
    productCount = currentProductList.length,
  } = customLeftInfo;
  const counts = [
    isShowProductCount && t('kinds_count', { count: productCount }),
    isShowAllCount && t('pieces_count', { count: allCount }),
  ].filter(Boolean);
  return (
    <BottomBar
      left={
        customLeftView ?? (
          <View style={[{ flex: 1 }, leftStyle]}>
            {isShowMoney && (
              <Money size="h4" color={error_color} fontWeight="700" adjustsFontSizeToFit minimumFontScale={0.8}>
                {money}
              </Money>
            )}
            {counts.length > 0 && (
              <Text size="xxs" color="light_gray">
                {counts.join(' · ')}
              </Text>
            )}
          </View>
        )
      }
      buttons={customRightView ? [] : [{ text: confirmText, onPress: onConfirm, disabled }]}
    >
      {customRightView}
    </BottomBar>
  );
}
