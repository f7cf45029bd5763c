import { Image, View } from 'react-native';
import { SvgXml } from 'react-native-svg';
import type { WatchedPicture } from './watchPicture';

export interface CodedPictureProps extends WatchedPicture {
  /** Its address: also one that holds the whole picture. */
  src: string;
  label: string;
  /** Of its square. */
  side: number;
}
const DRAWING = /^data:image\/svg\+xml;base64,/;
/** A picture that a service has made. Phones show those of points only: drawings are drawn here. */
export function CodedPicture({ src, label, side, ...props }: CodedPictureProps) {
  const size = { width: side, height: side };
  if (!DRAWING.test(src)) return <Image {...props} aria-label={label} source={{ uri: src }} style={size} />;
  return (
    <View role="img" aria-label={label} style={size}>
      <SvgXml xml={atob(src.replace(DRAWING, ''))} {...size} />
    </View>
  );
}
