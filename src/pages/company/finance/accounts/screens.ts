export { BindBankCard } from './bindCardForm';
export { FundAccount } from './FundAccountList';
export { FundAccountDetail } from './FundAccountDetail';
export { TopUpBankCardInfo } from './TopUpBankCardInfo';
export { FundAccountWithdraw } from './withdrawalForm';
export { WithDrawRecordsDetail, WithdrawalRecords } from './WithdrawalRecords';
