import { StyleSheet, View } from 'react-native';
import { t, type TextKey } from '@/core/texts';
import { Icon, Text, Touchable } from '@/kit';
import { disable_color, primary_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

interface Props {
  steps: readonly TextKey[];
  /** The current one, from 0. */
  at: number;
  /** Where any step may be visited; absent: it only shows the way. */
  onGo?(step: number): void;
}
/** Shows which of several steps is the current one. */
export const StepBar = ({ steps, at, onGo }: Props) => (
  <View role="list" style={{ flexDirection: 'row' }}>
    {steps.map((name, step) => {
      const isCurrent = step === at;
      const line = (isShown: boolean, isDone: boolean) => (
        <View
          style={[styles.line, { backgroundColor: isShown ? (isDone ? primary_color : disable_color) : 'transparent' }]}
        />
      );
      const content = (
        <>
          <View style={styles.way}>
            {line(step > 0, step <= at)}
            <View style={[styles.dot, step <= at && styles.reached, isCurrent && styles.current]}>
              {step < at ? (
                <Icon name="check" size={14} color={primary_color} weight={2.5} />
              ) : (
                <Text size="xs" fontWeight="500" color={isCurrent ? 'white' : 'grey'}>
                  {step + 1}
                </Text>
              )}
            </View>
            {line(step < steps.length - 1, step < at)}
          </View>
          <Text
            size="xs"
            textAlign="center"
            color={isCurrent ? 'dark' : 'grey'}
            fontWeight={isCurrent ? '500' : undefined}
          >
            {t(name)}
          </Text>
        </>
      );
      return (
        <View key={name} role="listitem" aria-current={isCurrent ? 'step' : undefined} style={styles.item}>
          {onGo ? (
            <Touchable aria-label={t(name)} onPress={() => onGo(step)} style={styles.step}>
              {content}
            </Touchable>
          ) : (
            <View style={styles.step}>{content}</View>
          )}
        </View>
      );
    })}
  </View>
);
const styles = StyleSheet.create({
  item: { flex: 1 },
  step: { alignItems: 'center', gap: scaleSize(5) },
  way: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch', gap: scaleSize(8) },
  line: { flex: 1, height: 1 },
  dot: {
    width: scaleSize(23),
    height: scaleSize(23),
    borderRadius: scaleSize(12),
    borderWidth: 1,
    borderColor: disable_color,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: white_color,
  },
  reached: { borderColor: primary_color },
  current: { backgroundColor: primary_color },
});
