import { act, render, screen } from '@testing-library/react-native';
import { Text, TextInput } from 'react-native';
import { TextField } from '@/kit/TextField';
import { PlainList } from '@/machines/lists/PlainList';
import { type Fields, useField, useFields } from './useField';

jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  const box = (height: number) => () => ({ x: 0, y: 0, width: 400, height });
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: box(900),
    measureFirstChildLayout: box(0),
    measureItemLayout: box(100),
  };
});
const goods = Array.from({ length: 1000 }, (_, at) => `商品${at}`);
function Row({ name, fields }: { name: string; fields: Fields }) {
  const { ref } = useField(fields, name);
  return <TextField ref={ref} aria-label={name} />;
}
function Lines({ faulty }: { faulty?: string }) {
  const fields = useFields(goods);
  return (
    <PlainList
      data={goods}
      keyOf={String}
      renderRow={(name) => <Row name={name} fields={fields} />}
      header={<Text />}
      scrollTo={faulty}
    />
  );
}
test('when the list goes to a faulty line, the cursor doesn’t get into another line whose row is reused', async () => {
  jest.useFakeTimers();
  const wait = () => act(() => jest.advanceTimersByTimeAsync(1000));
  const { rerender } = render(<Lines />);
  await wait();
  const field = screen.UNSAFE_getAllByType(TextInput)[3];
  const blur = jest.spyOn(field?.instance as TextInput, 'blur');
  rerender(<Lines />);
  expect(blur).not.toHaveBeenCalled();
  rerender(<Lines faulty="商品700" />);
  await wait();
  expect(field?.props['aria-label']).toBe('商品696');
  expect(blur).toHaveBeenCalled();
  jest.useRealTimers();
});
