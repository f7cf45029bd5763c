export { CsutomerCardDetail, CustomerCardList } from './CustomerCards';
export { MemberManage } from './MemberManage';
export { MemberManageDetail } from './MemberManageDetail';
export { LevelsPage } from './SelectVipLevel';
export { UpdateBalance } from './updateBalance';
export { UpdateVipLevel } from './updateLevel';
