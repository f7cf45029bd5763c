import { StateTag } from '@/components/blocks/StateTag';

/** Where a settlement or a payment stands. */
export const MoneyState = ({ of: [word, colour] }: { of: readonly [word: string, colour: string] }) => (
  <StateTag text={word} colour={colour} />
);
