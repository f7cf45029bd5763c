import { Text } from '@/kit';

/** Where a settlement or a payment stands. */
export const MoneyState = ({ of: [word, colour] }: { of: readonly [word: string, colour: string] }) => (
  <Text size="xs" fontWeight="700" color={colour}>
    {word}
  </Text>
);
