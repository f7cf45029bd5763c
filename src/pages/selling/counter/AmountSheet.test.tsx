import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { Root } from '@/kit/Root';
import { AmountSheet } from './AmountSheet';

test('keys that have room don’t move: an iPhone would drop a tap that slips', () => {
  const noop = () => undefined;
  render(
    <Root>
      <AmountSheet value="5" onChange={noop} onSure={noop} onClose={noop} />
    </Root>,
  );
  expect(screen.UNSAFE_getByType(ScrollView).props.alwaysBounceVertical).toBe(false);
});
test('no other amount can be typed while the bill of one is on its way: it would be lost', async () => {
  const onChange = jest.fn();
  let finish = () => {};
  const onSure = () => new Promise<void>((resolve) => (finish = resolve));
  render(
    <Root>
      <AmountSheet value="20" onChange={onChange} onSure={onSure} onClose={jest.fn()} />
    </Root>,
  );
  const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
  press('确定');
  press('5');
  expect(onChange).not.toHaveBeenCalled();
  await act(async () => finish());
  press('5');
  expect(onChange).toHaveBeenCalledWith('205');
});
