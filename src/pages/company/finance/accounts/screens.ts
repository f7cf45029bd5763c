export { BindBankCard } from './bindCard';
export { FundAccount } from './FundAccount';
export { FundAccountDetail } from './FundAccountDetail';
export { TopUpBankCardInfo } from './TopUpBankCardInfo';
export { FundAccountWithdraw } from './withdraw';
export { WithDrawRecordsDetail, WithdrawalRecords } from './WithdrawalRecords';
