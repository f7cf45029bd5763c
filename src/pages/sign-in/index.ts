export { type Resumed, resume } from './resume';
export { getBranchs, getCurrentPermission, getVeskoAuthorization } from './pick';
