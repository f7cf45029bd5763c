export const arrivalTexts = {
  real_time_data: ['实时数据', 'Live data'],
  show_all_rows: ['查看更多', 'See all'],
} as const;
