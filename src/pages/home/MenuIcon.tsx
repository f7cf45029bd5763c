import { View } from 'react-native';

/** The picture of an entry. */
export const MenuIcon = ({ code }: { code: string }) => (
  <View
    aria-hidden
    style={{ width: 40, height: 40, borderRadius: 14, backgroundColor: code.length % 2 ? '#FF6131' : '#3178FF' }}
  />
);
