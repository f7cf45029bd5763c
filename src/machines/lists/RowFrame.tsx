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
 * The row of a record that has gone is reused for another one further down. If a finger is on one of its buttons at that
 * moment, a phone would press the button of the other record: so the content is made anew, which ends the press.
 */
export function RowFrame({ onLayout, ...props }: Props) {
  const { data, keyExtractor } = useFlashListContext()?.getRef()?.props ?? {};
  const record = keyExtractor?.(data?.[props.index], props.index);
  /** The record that a finger is on. */
  const [touched, setTouched] = useState<string>();
  const [round, setRound] = useState(0);
  if (touched !== undefined && touched !== record) {
    setTouched(undefined);
    if (!data?.some((one, index) => keyExtractor?.(one, index) === touched)) setRound(round + 1);
  }
  const release = () => setTouched(undefined);
  const reportSize = (event: LayoutChangeEvent) => {
    try {
      onLayout(event);
    } catch {
      // Nobody needs the size any more.
    }
  };
  return (
    <View
      {...props}
      onLayout={reportSize}
      onTouchStart={() => setTouched(record)}
      onTouchEnd={release}
      onTouchCancel={release}
    >
      <Fragment key={round}>{props.children}</Fragment>
    </View>
  );
}
