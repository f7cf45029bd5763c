import { neededQuantity, taskTabs } from './tasks';

test('each tab of tasks keeps its count until it is counted again', () => {
  const counts = (tabs: ReturnType<typeof taskTabs>) => tabs.map((tab) => tab.count).join();
  const allTabs = taskTabs([], '', { all_num: 9, init_num: 4, assign_num: 3, produce_num: 2 });
  expect(counts(allTabs)).toBe('9,4,3,2,0');
  expect(counts(taskTabs(allTabs, 'STATE_ASSIGN', { all_num: 1 }))).toBe('9,4,1,2,0');
  expect(counts(taskTabs([], 'STATE_ASSIGN', { all_num: 1 }))).toBe(',,1,,');
});

test.each<[string, string, string, string | undefined]>([
  ['2', '3', '1', '0.66666667'],
  ['3', '10', '0.3', '0.09'],
  ['6', '10', '0', '0'],
  ['6', '0', '2', undefined],
])('%s of a recipe for %s with %s take %s', (quantity, recipeQuantity, gross, needed) => {
  expect(neededQuantity(quantity, recipeQuantity, { item_cost_unit_gross_qty: gross })).toBe(needed);
});
