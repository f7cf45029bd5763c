export { type Resumed, resume, showUpdate } from './resume';
export { getBranchs, getCurrentPermission, getVeskoAuthorization } from './pick';
