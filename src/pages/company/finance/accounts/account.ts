import { type ApiResult, fail, success, withData } from '@/core/server/http';
import { t } from '@/core/texts';
import { type FinanceSubject, getChannelRead, getFinanceSubjectsDetail } from './api';

/** An account with what the payment channel says of it. */
export interface Account {
  account: FinanceSubject;
  /** Of `EChannel`; '' when it can't be read. */
  channel: string;
  /** The channel's name for the account's payment user in use. */
  userId: string;
}
export async function readAccount(id: string): Promise<ApiResult<Account>> {
  if (!id) return fail({ errors: t('account_not_found') });
  const [read, channel] = await Promise.all([getFinanceSubjectsDetail({ id }), getChannelRead()]);
  const found = withData(read);
  if (!found.isSuccess()) return fail(found.fail());
  const account = found.success().data;
  const { channel_name, fund_sub_channels } = (channel.isSuccess() && channel.success().data) || {};
  const user = account.vesko_vun_tra_user_list?.find(({ use_flag }) => use_flag);
  const own = user && fund_sub_channels?.find(({ sub_app_id }) => sub_app_id === user.sub_app_id);
  return success({ data: { account, channel: channel_name ?? '', userId: own?.user_id ?? '' } });
}
