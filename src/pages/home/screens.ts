export { CustomData } from './CustomData';
export { HomeBranchs } from './HomeBranchs';
export { Main } from './Main';
