import { neededQuantity, taskTabs } from './tasks';

test('each tab of tasks keeps its count until it is counted again', () => {
  const counts = (tabs: ReturnType<typeof taskTabs>) => tabs.map((tab) => tab.count).join();
  const allTabs = taskTabs([], '', { all_num: 9, init_num: 4, assign_num: 3, produce_num: 2 });
  expect(counts(allTabs)).toBe('9,4,3,2,0');
  expect(counts(taskTabs(allTabs, 'STATE_ASSIGN', { all_num: 1 }))).toBe('9,4,1,2,0');
  expect(counts(taskTabs([], 'STATE_ASSIGN', { all_num: 1 }))).toBe(',,1,,');
});

test.each<{ quantity: string; recipeQuantity: string; gross: string; needed: string | undefined }>([
  { quantity: '2', recipeQuantity: '3', gross: '1', needed: '0.66666667' },
  { quantity: '3', recipeQuantity: '10', gross: '0.3', needed: '0.09' },
  { quantity: '6', recipeQuantity: '10', gross: '0', needed: '0' },
  { quantity: '6', recipeQuantity: '0', gross: '2', needed: undefined },
])(
  '$quantity of a recipe for $recipeQuantity with $gross take $needed',
  ({ quantity, recipeQuantity, gross, needed }) => {
    expect(neededQuantity(quantity, recipeQuantity, { item_cost_unit_gross_qty: gross })).toBe(needed);
  },
);
