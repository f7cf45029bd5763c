import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { serverName } from '@/core/texts/serverNames';
import { Icon, Text, Touchable } from '@/kit';
import { border_color, disable_color, divider_color, grey_color, primary_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import type { PayMethod } from './methods';

interface Props {
  methods: readonly PayMethod[];
  chosen?: string;
  /** The bill is just being changed or paid. */
  disabled: boolean;
  onChoose(method: string): void;
  /** Absent: there is no other card. */
  onSwitchCard?(): void;
}
/** The ways to pay a bill, one of them chosen. */
export const PayMethods = ({ methods, chosen, disabled, onChoose, onSwitchCard }: Props) => (
  <View style={styles.card}>
    <View style={styles.head}>
      <Text role="heading" size="sm" color="dark" fontWeight="500">
        {t('pay_method')}
      </Text>
      {onSwitchCard && (
        <Touchable ignoresDoubleTap disabled={disabled} hitSlop={12} onPress={onSwitchCard}>
          <Text size="xs" color="primary">
            {t('switch_member_card')}
          </Text>
        </Touchable>
      )}
    </View>
    <View role="radiogroup" aria-label={t('pay_method')}>
      {methods.map(({ key, name, icon, note, disabled: off = false }, index) => {
        const on = key === chosen;
        return (
          <Touchable
            key={key}
            role="radio"
            aria-checked={on}
            disabled={disabled || off}
            onPress={() => onChoose(key)}
            style={[styles.method, index > 0 && styles.divided]}
          >
            {icon && <Icon name={icon} size={22} color={off ? disable_color : on ? primary_color : grey_color} />}
            <Text size="sm" color={off ? 'light_gray' : 'dark'} fontWeight={on ? '500' : undefined} style={styles.name}>
              {serverName(name)}
            </Text>
            {note && (
              <Text size="xs" color={off ? 'light_gray' : 'grey'}>
                {note}
              </Text>
            )}
            <View style={[styles.radio, on && styles.on]} />
          </Touchable>
        );
      })}
    </View>
  </View>
);
const styles = StyleSheet.create({
  card: { padding: scaleSize(15), borderRadius: scaleSize(10), backgroundColor: white_color },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    marginBottom: scaleSize(6),
  },
  method: { minHeight: scaleSize(50), flexDirection: 'row', alignItems: 'center', gap: scaleSize(12) },
  name: { flex: 1, minWidth: 0 },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: divider_color },
  radio: { width: 20, height: 20, borderRadius: 10, borderWidth: 1.5, borderColor: border_color },
  on: { borderWidth: 6, borderColor: primary_color },
});
