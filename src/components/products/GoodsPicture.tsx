import { Image, StyleSheet, View } from 'react-native';
import { Icon } from '@/kit';
import { disable_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

/**
 * A small picture of goods. It has its address as its key, like all pictures in rows: lists use a row's views for others,
 * and an iPhone would show the former goods until the new picture is loaded. `resizeMethod` is for Android, which would
 * hold the whole photo in memory for each of them.
 */
export const GoodsPicture = ({ image, size = 60 }: { image?: { src?: string }; size?: number }) => (
  <View aria-hidden style={[styles.picture, { width: scaleSize(size), height: scaleSize(size) }]}>
    {image?.src ? (
      <Image
        key={image.src}
        source={{ uri: image.src }}
        resizeMethod="resize"
        style={{ width: '100%', height: '100%' }}
      />
    ) : (
      <Icon name="picture" size={scaleSize(size / 2.4)} color={disable_color} />
    )}
  </View>
);
const styles = StyleSheet.create({
  picture: {
    borderRadius: scaleSize(5),
    backgroundColor: '#F5F6F8',
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
});
