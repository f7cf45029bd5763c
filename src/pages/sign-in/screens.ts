export { Branch } from './Branch';
export { Merchant } from './Merchant';
export { ResetPassword } from './ResetPassword';
export { SignIn } from './SignIn';
