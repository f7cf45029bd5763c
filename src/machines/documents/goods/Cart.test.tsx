import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { Root } from '@/kit/Root';
import { putLine } from '../open/documentLines';
import { openDocuments } from '../open/openDocuments';
import { useCounting } from '../open/useCounting';
import { sample, type Sample, sampleLine } from '../testing/sample';
import { CartBar } from './Cart';

test('a count of the cart stays, also when the list of goods had not taken its own yet', () => {
  const drafts = { write: () => undefined, drop: () => undefined, flush: async () => undefined };
  const line = sampleLine('A', '1', '2');
  const document = openDocuments<Sample>(sample, drafts).open({ details: [line] });
  const rules = { ...sample.lines, limitCount: (changed: typeof line) => ({ line: changed }) };
  const put = (changed: typeof line) => void putLine(rules, document, changed, 'goods');
  const list = renderHook(() => useCounting({ rules, document, put }));
  act(() => list.result.current.onType(line, '5')); // its row has gone since, and never lost the focus
  render(
    <Root>
      <CartBar
        kind={{ ...sample, lines: rules, amount: true }}
        document={document}
        next="next"
        onNext={() => undefined}
      />
    </Root>,
  );
  fireEvent.press(screen.getByRole('button', { name: '已选 1 种商品' }));
  const field = screen.getByDisplayValue('5');
  fireEvent.changeText(field, '8');
  fireEvent(field, 'blur', {});
  list.unmount();
  expect(document.get().values.details[0]?.use_unit_qty).toBe('8');
});
