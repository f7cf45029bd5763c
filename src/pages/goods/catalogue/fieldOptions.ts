// What may be chosen for fields that several pages write.
export const STATUSES = [
  ['active', 'ACTIVE'],
  ['draft', 'DRAFT'],
  ['archived_state', 'ARCHIVED'],
] as const;
export const TIME_UNITS = [
  ['hour', 'HOUR'],
  ['minute', 'MINUTE'],
] as const;
export const COST_RULES = [
  ['warehouse_cost', 'PRODUCT_COST'],
  ['inventory_cost', 'INVENTORY_LEVEL_COST'],
] as const;
