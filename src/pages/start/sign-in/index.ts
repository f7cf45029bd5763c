export { type Resumed, resume, showUpdate } from './resume';
export { getBranchs } from './pick';
export { askRights } from './rights';
