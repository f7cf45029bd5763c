import { useFlashListContext } from '@shopify/flash-list';
import { Fragment, type Ref, useState } from 'react';
import { type LayoutChangeEvent, View, type ViewProps } from 'react-native';

interface Props extends ViewProps {
  ref?: Ref<View>;
  /** The place of its record in the list. */
  index: number;
  onLayout(event: LayoutChangeEvent): void;
}
/**
 * What a FlashList draws each row in. A row may report its size when a search has just taken it away. Then the list
 * throws, which would end the app on phones: github.com/Shopify/flash-list/issues/2291
 *
 * The row of a record that has gone, or is out of sight, is reused for another one. Where a finger or the focus has been, the
 * content is made anew: otherwise the next key would change the other record, and a late tap press its button.
 */
export function RowFrame({ onLayout, ...props }: Props) {
  const { data, keyExtractor } = useFlashListContext()?.getRef()?.props ?? {};
  const record = keyExtractor?.(data?.[props.index], props.index);
  /** The record that was touched here, or had the focus. */
  const [touched, setTouched] = useState<string>();
  const [round, setRound] = useState(0);
  if (touched !== undefined && touched !== record) {
    setTouched(undefined);
    setRound(round + 1);
  }
  const touch = () => setTouched(record);
  const reportSize = (event: LayoutChangeEvent) => {
    try {
      onLayout(event);
    } catch {
      // Nobody needs the size any more.
    }
  };
  return (
    <View {...props} onLayout={reportSize} onTouchStart={touch} onFocus={touch}>
      <Fragment key={round}>{props.children}</Fragment>
    </View>
  );
}
