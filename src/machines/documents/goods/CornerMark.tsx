import { Image, StyleSheet, View } from 'react-native';
import { Text } from '@/kit';
import { info_color } from '@/kit/colors';
import { scaleFont, scaleSize } from '@/kit/units';
import type { GoodsMark } from '@/machines/pickers/chainProducts';

/** A badge in the top left corner of the goods' picture. */
export function CornerMark({ mark }: { mark?: GoodsMark }) {
  const { corner_mark_title: title, corner_mark_img_url: uri, corner_mark_color: colour } = mark ?? {};
  const shape = mark?.corner_mark_style === 'STYLE_1' ? styles.right : styles.across;
  if (mark?.corner_mark_type === 'IMAGE')
    return uri ? <Image key={uri} source={{ uri }} style={[styles.mark, styles.picture, shape]} /> : null;
  if (!title) return null;
  return (
    <View style={[styles.mark, styles.word, shape, { backgroundColor: colour || info_color }]}>
      <Text color="white" numberOfLines={1} style={{ fontSize: scaleFont(8) }}>
        {title}
      </Text>
    </View>
  );
}
const styles = StyleSheet.create({
  mark: { position: 'absolute', top: 0, left: 0, height: scaleSize(15), overflow: 'hidden' },
  picture: { width: scaleSize(25) },
  word: { maxWidth: '100%', paddingHorizontal: scaleSize(5), justifyContent: 'center' },
  right: { borderTopRightRadius: scaleSize(6), borderBottomRightRadius: scaleSize(6) },
  across: { borderTopLeftRadius: scaleSize(6), borderBottomRightRadius: scaleSize(6) },
});
