import { Image } from 'react-native';
import type { CodedPictureProps } from './CodedPicture';

export const CodedPicture = ({ src, label, side }: CodedPictureProps) => (
  <Image aria-label={label} source={{ uri: src }} style={{ width: side, height: side }} />
);
