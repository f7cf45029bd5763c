import { type Shortcut, changeCommonApplications, changeCommonForms } from '@/core/store/system';
import { store } from '@/core/store';
import { type ApplicationEntry, type Menu } from './menu';
import { entriesFor, forgetShortcuts, preferenceList, saveShortcuts, shownOf } from './shortcuts';

const entry = (code_key: string): ApplicationEntry => ({ title: 'save', route: code_key, code_key, source: 's' });
const [a, b, c, d] = [entry('A'), entry('B'), entry('B@REFUND'), entry('D')];
const menu = {
  AllDataAPP: [a, b, c],
  AllFormsApp: [d],
  defaultIcons: [a],
  defaultFormsIcons: [d],
} as unknown as Menu;
const rows = (...codes: string[]): Shortcut[] => codes.map((code_key, position) => ({ code_key, position }));

test('saved shortcuts come back in their order, each once', () => {
  expect(entriesFor([a, b, c], rows('B@REFUND', 'gone', 'B@QUERY', 'B'))).toEqual([c, b]);
  expect([
    shownOf(menu, 'applications', rows('B')),
    shownOf(menu, 'forms', rows('B')),
    shownOf(menu, 'forms', null),
  ]).toEqual([[b], [d], [d]]);
  expect(preferenceList({ forms: rows('D', 'E'), applications: rows('A', 'B') })).toEqual(rows('D', 'E', 'A', 'B'));
});

describe('saving', () => {
  const sent: (string | Shortcut[])[] = [];
  let readable = true;
  beforeEach(() => {
    sent.length = 0;
    forgetShortcuts();
    globalThis.fetch = jest.fn(async (_: string, { method, body }: { method: string; body?: string }) => {
      sent.push(
        method === 'GET'
          ? 'read'
          : (JSON.parse(body ?? '') as { staff_preference_list: Shortcut[] }).staff_preference_list,
      );
      return { status: readable ? 200 : 500, text: async () => JSON.stringify({ data: rows('D', 'A') }) };
    }) as never;
  });
  test('what was not read is read before the whole list is replaced', async () => {
    readable = true;
    expect((await saveShortcuts('applications', [c], menu)).isSuccess()).toBe(true);
    expect(sent).toEqual(['read', rows('D', 'B@REFUND')]);
  });
  test('what the menu does not offer just now stays on the server', async () => {
    store.dispatch(changeCommonForms(rows('D')));
    store.dispatch(changeCommonApplications(rows('A', 'NOT_NOW')));
    await saveShortcuts('applications', [b], menu);
    expect(sent).toEqual([rows('D', 'B', 'NOT_NOW')]);
  });
  test('what cannot be read is not wiped', async () => {
    readable = false;
    expect((await saveShortcuts('applications', [c], menu)).isFail()).toBe(true);
    expect(sent).toEqual(['read']);
    readable = true;
  });
  test('of quick changes the last one is sent', async () => {
    store.dispatch(changeCommonForms(rows('D')));
    await Promise.all([
      saveShortcuts('applications', [a], menu),
      saveShortcuts('applications', [a, b], menu),
      saveShortcuts('applications', [b], menu),
    ]);
    expect(sent).toEqual([rows('D', 'B')]);
  });
});
