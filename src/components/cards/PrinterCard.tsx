import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text, Touchable, type TouchableProps } from '@/kit';
import { background_color, grey_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { cardStyles } from './cardStyles';

interface Props {
  name: string;
  /** What it prints. */
  use: string;
  more?: string;
  press: TouchableProps;
  /** At the right end. */
  children: ReactNode;
}
/** A printer in a list, of this phone or of a maker's cloud. */
export const PrinterCard = ({ name, use, more, press, children }: Props) => (
  <Touchable {...press} style={[cardStyles.card, styles.card]}>
    <View style={styles.sign}>
      <Icon name="printer" size={22} color={grey_color} />
    </View>
    <View style={{ flex: 1 }}>
      <Text size="sm" color="dark" fontWeight="500" numberOfLines={2}>
        {name}
      </Text>
      <View style={styles.line}>
        <Text size="xxs" color="grey" style={styles.use}>
          {use}
        </Text>
        {Boolean(more) && (
          <Text size="xxs" color="light_gray" numberOfLines={1} style={{ flexShrink: 1 }}>
            {more}
          </Text>
        )}
      </View>
    </View>
    {children}
  </Touchable>
);

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: scaleSize(12) },
  sign: {
    width: scaleSize(46),
    height: scaleSize(46),
    borderRadius: scaleSize(10),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: background_color,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, marginTop: 4 },
  use: {
    paddingHorizontal: 6,
    paddingVertical: 1,
    borderRadius: 3,
    overflow: 'hidden',
    backgroundColor: background_color,
  },
});
