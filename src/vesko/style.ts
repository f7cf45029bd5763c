import { StyleSheet } from 'react-native';
import { DIVIDER_WIDTH, scaleSize } from '@/kit/units';
import * as theme from './theme';

/** Styles that several screens of this kit share. */
export const style = StyleSheet.create({
  container: { flex: 1, backgroundColor: theme.background_color },
  card: { marginBottom: theme.whitespace },
  gutter: { marginTop: theme.whitespace },
  spec: { marginTop: scaleSize(12) },
  headerBtn: { paddingVertical: scaleSize(20), paddingHorizontal: scaleSize(30) },
  horizontal: { width: '100%', height: DIVIDER_WIDTH, backgroundColor: theme.bottom_border_color },
  unit: {
    alignItems: 'flex-end',
    justifyContent: 'center',
    width: scaleSize(120),
    height: scaleSize(60),
    marginLeft: theme.whitespace_lg,
    paddingLeft: scaleSize(30),
    borderLeftWidth: DIVIDER_WIDTH,
    borderLeftColor: theme.lighter_color,
  },
  orderInfo: { padding: theme.whitespace, backgroundColor: '#f8f8f8' },
  row: { flexDirection: 'row', marginHorizontal: -theme.whitespace / 2 },
  column: { flex: 1, marginHorizontal: theme.whitespace / 2 },
  list: { paddingBottom: 34 },
  shadowList: { paddingHorizontal: theme.whitespace_lg, paddingBottom: 34 },
  modalInput: {
    width: '100%',
    height: scaleSize(68),
    marginVertical: theme.whitespace / 2,
    paddingHorizontal: theme.whitespace,
    borderWidth: DIVIDER_WIDTH,
    borderColor: '#bbb',
    borderRadius: scaleSize(8),
  },
  itemWrap: { flex: 1 },
  emptyList: { flex: 1, height: scaleSize(400), alignItems: 'center', justifyContent: 'center' },
});
export default style;
