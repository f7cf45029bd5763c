import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Icon, Text, Touchable } from '@/kit';
import { border_color, primary_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { BottomBar } from '../bars/BottomBar';
import { BarIcon } from '../bars/IconBar';
import { SelectedCount, type SelectedCountProps } from '../bars/SelectedCount';
import { Button } from '../buttons/Button';
import { dayLabels } from './days';

const styles = StyleSheet.create({
  add: {
    width: scaleSize(56),
    height: scaleSize(56),
    marginTop: -scaleSize(30),
    borderRadius: scaleSize(28),
    borderWidth: 4,
    borderColor: white_color,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: primary_color,
  },
  pill: { borderRadius: scaleSize(20) },
  day: {
    minHeight: scaleSize(40),
    paddingHorizontal: scaleSize(15),
    borderWidth: 1,
    borderColor: border_color,
    borderRadius: scaleSize(20),
    justifyContent: 'center',
  },
});

/** What is chosen, and a round button to confirm it. */
export const SummaryBar = ({
  customContent,
  defaultContent,
  onConfirm,
}: {
  customContent?: ReactNode;
  defaultContent?: SelectedCountProps;
  onConfirm: () => void;
}) => (
  <BottomBar
    left={<View style={{ flex: 1 }}>{customContent ?? (defaultContent && <SelectedCount {...defaultContent} />)}</View>}
  >
    <Button text={t('confirm')} onPress={onConfirm} style={styles.pill} />
  </BottomBar>
);

interface BottomGroupAddPanelProps {
  leftIcon?: ReactNode;
  leftButtonText?: string;
  leftDisabled?: boolean;
  onLeftPress?: () => void;
  rightIcon?: ReactNode;
  rightButtonText?: string;
  rightDisabled?: boolean;
  onRightPress?: () => void;
  showCenter?: boolean;
  onCenterPress?: () => void;
  showLeftButton?: boolean;
  showRightButton?: boolean;
}

/** Two icons with a raised round button between them that adds something. */
export const BottomGroupAddPanel = ({
  leftIcon,
  leftButtonText,
  leftDisabled,
  onLeftPress,
  rightIcon,
  rightButtonText,
  rightDisabled,
  onRightPress,
  showCenter = false,
  onCenterPress,
  showLeftButton = true,
  showRightButton = true,
}: BottomGroupAddPanelProps) => (
  <BottomBar>
    {showLeftButton && <BarIcon icon={leftIcon} text={leftButtonText} disabled={leftDisabled} onPress={onLeftPress} />}
    {showCenter && (
      <Touchable aria-label={t('add')} onPress={onCenterPress} style={styles.add}>
        <Icon name="plus" size={26} color={white_color} />
      </Touchable>
    )}
    {showRightButton && (
      <BarIcon icon={rightIcon} text={rightButtonText} disabled={rightDisabled} onPress={onRightPress} />
    )}
  </BottomBar>
);

/** Goes a day back or forth. */
export function BottomButtons({
  currentTime,
  onDateButton,
}: {
  currentTime: string;
  onDateButton: (day: string) => void;
}) {
  const [previous, next] = dayLabels(currentTime);
  return (
    <BottomBar style={{ justifyContent: 'space-between' }}>
      <Touchable onPress={() => onDateButton(previous.day)} style={styles.day}>
        <Text size="xs" color="dark">{`<  ${previous.label}`}</Text>
      </Touchable>
      <Touchable disabled={next.last} onPress={() => onDateButton(next.day)} style={styles.day}>
        <Text size="xs" color={next.last ? 'light' : 'dark'}>{`${next.label}  >`}</Text>
      </Touchable>
    </BottomBar>
  );
}
