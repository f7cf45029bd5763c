import { Platform, StyleSheet } from 'react-native';
import { border_color, white_color } from '../colors';
import { whitespace } from '../constants';
import { scaleSize } from '../units';

/** What many screens share, applied by name. */
export const globalStyle = StyleSheet.create({
  flex: { flexDirection: 'row', alignItems: 'center' },
  backgroundColor: { backgroundColor: white_color },
  flexDirection: { flexDirection: 'row' },
  container: { flex: 1, backgroundColor: white_color },
  flexContain: { flex: 1 },
  full: { flex: 1 },
  headerBtn: { alignItems: 'center', paddingLeft: scaleSize(29), marginTop: -scaleSize(17) },
  dashedBorder: { borderStyle: 'dashed', borderWidth: 1, borderColor: border_color },
  border: { borderStyle: 'solid', borderWidth: 1, borderColor: border_color },
  lightBorder: { borderStyle: 'solid', borderWidth: 0.75, borderColor: border_color },
  center: { alignItems: 'center', justifyContent: 'center' },
  row: { flexDirection: 'row', marginHorizontal: -whitespace / 2 },
  column: { flex: 1, marginHorizontal: whitespace / 2 },
  list: { paddingBottom: 34 },
  headerLeft: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'flex-start',
    marginBottom: Platform.OS === 'android' ? '3%' : '4%',
    paddingLeft: whitespace / 2,
  },
  headerRight: { flexDirection: 'row', alignItems: 'center', paddingRight: whitespace / 2 },
  directionRow: { flexDirection: 'row' },
  rowCenter: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 12 },
  rowBetween: { flexDirection: 'row', justifyContent: 'space-between' },
  fontCenter: { textAlign: 'center' },
  fontRight: { textAlign: 'right' },
  alignCenter: { alignItems: 'center' },
  directionFlex: { flex: 1 },
  directionSpaceBetween: { justifyContent: 'space-between' },
  directionFlexEnd: { alignItems: 'flex-end' },
  hide: { display: 'none' },
});
export default globalStyle;
