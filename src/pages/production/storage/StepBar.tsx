import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { light_color, primary_color, white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

const STEPS = ['process_product', 'raw_material_warehousing', 'inventory_in'] as const;
/** Where one is on the way. It shows the way and isn't pressed. */
export const StepBar = ({ at }: { at: 1 | 2 | 3 }) => (
  <View role="list" style={{ flexDirection: 'row' }}>
    {STEPS.map((name, n) => {
      const [step, last] = [n + 1, n === STEPS.length - 1];
      const line = (shown: boolean, done: boolean) => (
        <View style={[look.line, { backgroundColor: shown ? (done ? primary_color : light_color) : 'transparent' }]} />
      );
      return (
        <View key={name} role="listitem" aria-current={step === at ? 'step' : undefined} style={look.step}>
          <View style={look.way}>
            {line(n > 0, step <= at)}
            <View style={[look.dot, step <= at && look.reached, step === at && look.current]}>
              {step < at ? (
                <Glyph name="check" size={14} color={primary_color} weight={2.5} />
              ) : (
                <Text size="xs" fontWeight="500" color={step === at ? 'white' : 'grey'}>
                  {step}
                </Text>
              )}
            </View>
            {line(!last, step < at)}
          </View>
          <Text
            size="xs"
            textAlign="center"
            color={step === at ? 'dark' : 'grey'}
            fontWeight={step === at ? '500' : undefined}
          >
            {t(name)}
          </Text>
        </View>
      );
    })}
  </View>
);
const look = StyleSheet.create({
  step: { flex: 1, alignItems: 'center', gap: scaleSize(5) },
  way: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch', gap: scaleSize(8) },
  line: { flex: 1, height: 1 },
  dot: {
    width: scaleSize(23),
    height: scaleSize(23),
    borderRadius: scaleSize(12),
    borderWidth: 1,
    borderColor: light_color,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: white_color,
  },
  reached: { borderColor: primary_color },
  current: { backgroundColor: primary_color },
});
