import { Image } from 'react-native';
import type { CodedPictureProps } from './CodedPicture';

export const CodedPicture = ({ src, label, side, ...props }: CodedPictureProps) => (
  <Image {...props} aria-label={label} source={{ uri: src }} style={{ width: side, height: side }} />
);
