import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Root } from '@/kit/Root';
import { enterAmount } from './enterAmount';

test.each([
  ['makes a price that must be typed no 0', true, undefined],
  ['is 0 elsewhere', undefined, '0'],
] as const)('an emptied field %s', async (_, typedOnly, expected) => {
  render(<Root>{null}</Root>);
  let answer: Promise<unknown> = Promise.resolve();
  act(() => void (answer = enterAmount({ title: '改价', value: '5', typedOnly })));
  fireEvent.changeText(screen.getByDisplayValue('5'), '');
  fireEvent.press(screen.getByText('确定'));
  expect(await answer).toBe(expected);
});
