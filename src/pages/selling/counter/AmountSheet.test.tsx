import { render, screen } from '@testing-library/react-native';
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
