import { useEffect, useId, useReducer, useState } from 'react';
import { AppState, Keyboard } from 'react-native';
import { isZero, num } from '@/core/numbers';
import { perSession } from '@/core/server/session';
import { NumberInput } from '@/kit';
import { afterPress } from '@/platform/keyboard';
import type { CountChange } from './cartLines';

interface Props {
  /** What is counted. */
  name: string;
  value: string;
  /** Only whole numbers. */
  whole?: boolean;
  /** Only a plus until there is a quantity. */
  short?: boolean;
  /** False: the cart refused. */
  onCount(count: string, by: CountChange): Promise<boolean>;
}
/** What is being typed, and in which field. */
let typing: { field: string; count: string; take(): Promise<boolean> } | undefined;
perSession(() => void (typing = undefined));
// A sleeping app may be ended at any time, and a browser's page be reloaded. A 0 may be on its way to 0.5.
AppState.addEventListener('change', (state) => {
  if (state !== 'active' && typing && !isZero(typing.count)) void typing.take();
});
// Whoever puts Android's keyboard away by its own key stays in the field, and reads the total to the customer.
Keyboard.addListener('keyboardDidHide', () => {
  if (AppState.currentState !== 'background') void typing?.take();
});
/** Whether the cart takes the count that was typed last: it may have to ask the user. */
let lastAnswer = Promise.resolve(true);
let refusedAt = 0;
/**
 * Call it before the cart is used: on phones a press elsewhere doesn't leave the field, in browsers it has just left it.
 * False: the cart refused what was typed.
 */
export const commitTypedCount = async (): Promise<boolean> =>
  typing ? typing.take() : (await lastAnswer) || Date.now() - refusedAt > 500;

/**
 * The quantity of goods in a cart: a typed one counts when its field is left, since it may raise a question. On phones a
 * field may disappear without being left: with the page, or with the results of a search.
 */
export function QuantityStepper({ name, value, whole, short, onCount }: Props) {
  const [typed, setTyped] = useState<string>();
  const [, refresh] = useReducer((times: number) => times + 1, 0);
  const field = useId();
  const submit = async (count: string, by: CountChange) => {
    if (typing?.field === field) typing = undefined; // otherwise another field is being written
    setTyped(undefined);
    const answer = num(count).eq(num(value)) ? Promise.resolve(true) : onCount(count, by);
    if (by === 'input') lastAnswer = answer;
    const isTaken = await answer;
    if (by === 'input' && !isTaken) refusedAt = Date.now();
    refresh(); // after a refusal the buttons go on from the old quantity
    return isTaken;
  };
  const type = (count: string) => {
    if (typing && typing.field !== field) void typing.take(); // that field was just left, but hasn't told so yet
    typing = { field, count, take: () => submit(count, 'input') };
    setTyped(count);
  };
  useEffect(
    () => () => {
      if (typing?.field === field) void typing.take();
    },
    [field],
  );
  return (
    <NumberInput
      label={name}
      value={typed ?? value}
      precision={whole ? 0 : 3}
      width={108}
      suitableLayout={short}
      onValueChangeByType={(next, by) => (by === 'press' ? void submit(next, by) : type(next))}
      onInputBlur={() => afterPress(() => typing?.field === field && void typing.take())}
    />
  );
}
