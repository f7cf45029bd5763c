import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Platform, ScrollView, StyleSheet, Text, TextInput, View } from 'react-native';
import type { ReactTestInstance } from 'react-test-renderer';
import { Touchable } from '@/kit';
import { PlainList } from './PlainList';

const mockWindow = 600;
/** The last lines have a note, and are higher. */
const mockHeight = (line: number) => (line < 300 ? 120 : 150);
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  const box = (height: number) => ({ x: 0, y: 0, width: 400, height });
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: () => box(mockWindow),
    measureFirstChildLayout: () => box(0),
    measureItemLayout: ({ props }: View) => box(mockHeight((props as { index: number }).index)),
  };
});

test('a list goes to its last line, although Android scrolls before it lays out what was just drawn', async () => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, 'OS', 'android');
  const lines = Array.from({ length: 400 }, (_, line) => String(line));
  const draw = (line?: string) => (
    <PlainList data={lines} keyOf={String} renderRow={(text) => <Text>{text}</Text>} scrollTo={line} />
  );
  const { rerender } = render(draw());
  const drawnHeight = () =>
    Math.max(
      ...screen.UNSAFE_getAllByType(View).map(({ props }) => Number(StyleSheet.flatten(props.style)?.height) || 0),
    );
  let laidOutHeight = 0;
  let top = 0;
  jest.spyOn(screen.UNSAFE_getByType(ScrollView).instance as ScrollView, 'scrollTo').mockImplementation((place) => {
    top = Math.min((place as { y: number }).y, laidOutHeight - mockWindow);
  });
  const drawFrames = async () => {
    for (let frame = 0; frame < 60; frame += 1) {
      await act(() => jest.advanceTimersByTimeAsync(16));
      laidOutHeight = drawnHeight();
    }
  };
  await drawFrames();
  rerender(draw('399'));
  await drawFrames();
  expect(top).toBe(laidOutHeight - mockWindow);
  jest.useRealTimers();
});

test('when a row goes or moves under an impatient finger, no other row is pressed', async () => {
  jest.useFakeTimers();
  const press = jest.fn<undefined, [string]>();
  const orders = Array.from({ length: 60 }, (_, order) => String(order));
  const draw = (rows: string[]) => (
    <PlainList
      data={rows}
      keyOf={String}
      renderRow={(order) => <Touchable aria-label={order} onPress={() => press(order)} />}
    />
  );
  const { rerender } = render(draw(orders));
  const wait = () => act(() => jest.advanceTimersByTimeAsync(500));
  await wait();
  const tap = async (button: ReactTestInstance, meanwhile?: () => void) => {
    const currentTarget = { measure: () => undefined };
    const touch = { nativeEvent: { touches: [], changedTouches: [] }, currentTarget, persist: () => undefined };
    for (const event of ['touchStart', 'responderGrant']) fireEvent(button, event, touch);
    meanwhile?.();
    fireEvent(button, 'responderRelease', touch);
    await wait();
  };
  const first = screen.getByLabelText('1');
  await tap(first);
  rerender(draw(orders.toSpliced(1, 1)));
  await tap(first); // a busy phone reports the second tap late
  await tap(screen.getByLabelText('2'), () => rerender(draw([...orders.toSpliced(1, 2), '2'])));
  await tap(screen.getByLabelText('3'), () => rerender(draw(orders.toSpliced(1, 3))));
  expect(press.mock.calls).toEqual([['1']]);
  jest.useRealTimers();
});
test('when a list goes to another line, the cursor doesn’t get into that', async () => {
  jest.useFakeTimers();
  const lines = Array.from({ length: 400 }, (_, line) => String(line));
  const draw = (line?: string) => (
    <PlainList data={lines} keyOf={String} renderRow={(text) => <TextInput aria-label={text} />} scrollTo={line} />
  );
  const wait = () => act(() => jest.advanceTimersByTimeAsync(1000));
  const { rerender } = render(draw());
  await wait();
  const fields = ['1', '2'].map((line) => screen.getByLabelText(line));
  fireEvent(fields[1] as ReactTestInstance, 'focus');
  rerender(draw('300'));
  await wait();
  const shown = screen.getAllByLabelText(/./);
  expect(fields.map((field) => shown.includes(field))).toEqual([true, false]);
  jest.useRealTimers();
});
