export const kitTexts = {
  all: ['全部', 'All'],
  choose_label: ['选择标签', 'Select tags'],
  city: ['城市', 'City'],
  clear: ['清空', 'Clear'],
  direct_store: ['直营店', 'Company-owned'],
  expand: ['展开', 'Show all'],
  franchise_store: ['加盟店', 'Franchise'],
  obtain_code: ['获取验证码', 'Get code'],
  please_select: ['请选择', 'Select '],
  put_away: ['收起', 'Show less'],
  region: ['区域', 'Region'],
  select_city: ['选择城市', 'Select cities'],
  select_region: ['选择区域', 'Select a region'],
  send_after_content: ['秒后重发', 's to resend'],
  store_type: ['门店类型', 'Store type'],
} as const;
export type KitTexts = typeof kitTexts;
