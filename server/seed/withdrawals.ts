// What was paid out of the accounts in the last weeks: more than a page of it at the headquarters.
import { addDays, formatDate } from '../../src/core/dates/dates';
import type { Withdrawal } from '../core/fundRecords';

const STATES = [
  [0, '已提现'],
  [0, '已提现'],
  [2, '提现失败'],
  [-1, '未提现'],
  [0, '已提现'],
] as const;
const MEMOS = ['供应商货款', '', '门店房租', '  ', '员工工资及各类补贴，含上月未发放的夜班补贴与交通补贴'];
/** The newest is the last. */
export const withdrawals = (accounts: readonly { id: string; subject_name?: string }[]): Withdrawal[] =>
  accounts.slice(0, 3).flatMap(({ id: finance_subject_id, subject_name }, index) =>
    Array.from({ length: index ? 4 : 24 }, (_, at): Withdrawal => {
      const [state_code, state_name] = STATES[at % STATES.length] ?? STATES[0];
      return {
        id: String(3000 + index * 100 + at),
        finance_subject_id,
        finance_subject_name: subject_name,
        state_code,
        state_name,
        creator: index ? '林小满' : '沈佳宁',
        money: `${1200 + at * 35}.5`,
        memo: MEMOS[at % MEMOS.length],
        created_at: `${formatDate(addDays(new Date(), at - 30), 'YYYY-MM-DD')} 15:2${index}:00`,
      };
    }),
  );
