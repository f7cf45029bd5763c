import { Image, StyleSheet, View } from 'react-native';
import { Icon } from '@/kit';
import { disable_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

export const GoodsPicture = ({ image, size = 60 }: { image?: { src?: string }; size?: number }) => (
  <View aria-hidden style={[styles.picture, { width: scaleSize(size), height: scaleSize(size) }]}>
    {image?.src ? (
      <Image source={{ uri: image.src }} style={{ width: '100%', height: '100%' }} />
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
