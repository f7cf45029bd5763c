import { StyleSheet } from 'react-native';
import { divider_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

/** What the cards of all lists have in common. */
export const cardStyles = StyleSheet.create({
  card: {
    marginTop: scaleSize(10),
    marginHorizontal: scaleSize(10),
    paddingVertical: scaleSize(12),
    paddingHorizontal: scaleSize(15),
    borderRadius: scaleSize(10),
    backgroundColor: white_color,
  },
  /** The part that identifies the record, above a line. */
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingBottom: scaleSize(8),
    marginBottom: scaleSize(6),
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: divider_color,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  foot: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', marginTop: scaleSize(4) },
  /** A small button within a card. */
  button: { height: scaleSize(30) },
});
