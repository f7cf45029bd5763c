import { StateBadge } from '@/components/badges/StateBadge';

/** The state of a settlement or a payment. */
export const MoneyState = ({ of: [word, colour] }: { of: readonly [word: string, colour: string] }) => (
  <StateBadge text={word} colour={colour} />
);
