import type { Ref } from 'react';
import { type LayoutChangeEvent, View, type ViewProps } from 'react-native';

interface Props extends ViewProps {
  ref?: Ref<View>;
  onLayout(event: LayoutChangeEvent): void;
}
/**
 * What a FlashList draws each row in. A row may report its size when a search has just taken it away. Then the list
 * throws, which would end the app on phones: github.com/Shopify/flash-list/issues/2291
 */
export function RowFrame({ onLayout, ...props }: Props) {
  const reportSize = (event: LayoutChangeEvent) => {
    try {
      onLayout(event);
    } catch {
      // Nobody needs the size any more.
    }
  };
  return <View {...props} onLayout={reportSize} />;
}
