// The merchant's fund accounts: what they hold, what is topped up, and what is paid out.
import { type Decimal, plus } from '../src/core/numbers';
import { getFinanceSubjects } from '../src/pages/finance/api';
import { inOrder, on, pageOf, textOf, withAddition } from './core/answer';
import { available, type Fund, fundsInSight } from './core/funds';

/** What the app is told of an account: its balances have calls of their own. */
const shown = (fund: Fund) => ({ ...fund, money: undefined, held: undefined, recorded: undefined, frozen: undefined });
const sum = (funds: readonly Fund[], of: (fund: Fund) => Decimal): Decimal =>
  funds.reduce((total, fund) => plus(total, of(fund)), '0');
on(getFinanceSubjects, (query) => {
  const all = fundsInSight(query).filter(({ subject_name = '' }) => subject_name.includes(textOf(query.keyword)));
  const rows = pageOf(query, inOrder(all, query.sort_order)).map(shown);
  if (textOf(query.with_addition) !== 'true') return rows;
  return withAddition(rows, {
    summary: {
      total_card_balance: sum(all, ({ money }) => money),
      total_card_withdrawable_balance: sum(all, available),
      total_record_balance: sum(all, ({ recorded }) => recorded),
      total_frozen_record_balance: sum(all, ({ frozen }) => frozen),
    },
  });
});
