import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Root } from '@/kit/Root';
import { enterAmount } from './enterAmount';

test('an emptied field is 0', async () => {
  render(<Root>{null}</Root>);
  let answer: Promise<unknown> = Promise.resolve();
  act(() => void (answer = enterAmount({ title: '改价', value: '5' })));
  fireEvent.changeText(screen.getByDisplayValue('5'), '');
  fireEvent.press(screen.getByText('确定'));
  expect(await answer).toBe('0');
});
