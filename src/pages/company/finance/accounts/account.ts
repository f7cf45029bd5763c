import type { Decimal } from '@/core/numbers';
import { type ApiResult, dataIn, fail, success, withData } from '@/core/server/http';
import { t } from '@/core/texts';
import { ownAccounts } from '../scope';
import {
  type FinanceAccount,
  type FinanceSubjectSummary,
  getChannelRead,
  getFinanceSubjects,
  getFinanceSubjectsDetail,
} from './api';

/** An account with what the payment channel says of it. */
export interface AccountWithChannel {
  account: FinanceAccount;
  /** Of `EChannel`; '' when it can't be read. */
  channel: string;
  /** The channel's name for the account's payment user in use. */
  userId: string;
}
export async function readAccount(id: string): Promise<ApiResult<AccountWithChannel>> {
  if (!id) return fail({ errors: t('account_not_found') });
  const [accountResponse, channelResponse] = await Promise.all([getFinanceSubjectsDetail({ id }), getChannelRead()]);
  const response = withData(accountResponse);
  if (response.isFail()) return response;
  const account = response.success().data;
  const { channel_name, fund_sub_channels } = dataIn(channelResponse) ?? {};
  const paymentUser = account.vesko_vun_tra_user_list?.find(({ use_flag }) => use_flag);
  const subChannel = paymentUser && fund_sub_channels?.find(({ sub_app_id }) => sub_app_id === paymentUser.sub_app_id);
  return success({ data: { account, channel: channel_name ?? '', userId: subChannel?.user_id ?? '' } });
}
/** What the store's record account holds. */
export async function readRecordBalance(): Promise<ApiResult<Decimal>> {
  const response = await getFinanceSubjects({ offset: 0, limit: 1, with_addition: true, ...ownAccounts() });
  if (response.isFail()) return response;
  const summary = response.success().addition?.summary as FinanceSubjectSummary | undefined;
  return success({ data: String(summary?.total_record_balance ?? 0) });
}
