export { Branch } from './Branch';
export { ChooseHomeBranch } from './ChooseHomeBranch';
export { Merchant } from './Merchant';
