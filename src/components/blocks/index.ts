export { AlertTip } from './AlertTip';
export { AlertTipIcon, AlertTipIcon as AlertTipIconSure } from './AlertTipIcon';
export { Blank, Failed } from './Blank';
export { CopyButton, copyText } from './CopyButton';
export { GoodsPicture } from './GoodsPicture';
export { DetailRow } from './DetailRow';
export { stateOf, StateWord } from './StateWord';
