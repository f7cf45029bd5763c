export const storeTexts = {
  add_business_hours: ['新增营业时间', 'Add business hours'],
  add_business_period: ['新增时间段', 'Add a period'],
  business_days: ['营业日', 'Business days'],
  choose_region_first: ['请选择区域', 'Select a region'],
  select_regions: ['选择区域', 'Select regions'],
  closes_at: ['结束时间', 'Until'],
  name_of_store: ['门店名称', 'Store name'],
  not_entered: ['未输入', 'Not entered'],
  opens_at: ['开始时间', 'From'],
  store_code: ['门店编号', 'Store code'],
  store_record: ['门店信息', 'Store'],
} as const;
