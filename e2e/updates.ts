// What devices have kept when the app is updated: samples in the folder "kept", each as an earlier release wrote it. They are
// data, so an editor that renames a field in the code doesn't change them. A test reloads the app by `updateApp`, and goes
// on with a sample.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';

type Kept = Record<string, unknown>;

/**
 * The sample with today's ids, dates and amounts: what an earlier release would have kept here. One that isn't there yet is
 * written: take out of it what the test isn't about, and what forms read anew (`reloadedFields`).
 */
export function asKeptBefore(sample: string, written: Kept): Kept {
  const path = join(__dirname, '../kept', `${sample}.json`);
  if (!Object.keys(written).length)
    throw new Error('The app has kept nothing: call updateApp once something is written');
  if (!existsSync(path) && !process.env.CI) writeFileSync(path, `${JSON.stringify(written, null, 2)}\n`);
  // A name may hold the record's id, and encoded texts.
  const withoutIds = (name: string) => decodeURIComponent(name).replaceAll(/[\da-f]{8}-[\da-f-]{27}|\d+/g, '0');
  const records = Object.entries(JSON.parse(readFileSync(path, 'utf8')) as Kept).map(([keptName, kept]) => {
    const name = Object.keys(written).find((one) => withoutIds(one) === withoutIds(keptName)) ?? '';
    return [name, withNewNumbers(kept, written[name], keptName)] as const;
  });
  return Object.fromEntries(records);
}
/** What was kept, with the written numbers; fails if a name is missing in what this release has written. */
export function withNewNumbers(kept: unknown, written: unknown, path: string): unknown {
  if (written === undefined)
    throw new Error(
      `Devices have kept "${decodeURIComponent(path)}", and now it is missing, or has another name: see "What stays" in docs/rules.md`,
    );
  if (typeof kept !== 'object' || kept === null)
    return /\d/.test(String(kept)) && typeof written === typeof kept ? written : kept;
  const entries = Object.entries(kept).map(([name, value]) => {
    const current = (written as Kept | null)?.[name];
    return [name, withNewNumbers(value, current, `${path} ${name}`)] as const;
  });
  return Array.isArray(kept) ? entries.map(([, value]) => value) : Object.fromEntries(entries);
}

/** Reloads the app after an update, or opens an address: its drafts and lost calls are those of the sample. */
export async function updateApp(page: Page, sample: string, address?: string): Promise<void> {
  await page.goto('/goods/none'); // the same origin without the app
  const files = Object.entries(asKeptBefore(sample, await readFiles(page)));
  await page.evaluate(
    (texts) => {
      for (const [name, text] of texts) localStorage.setItem(name, text); // where a page leaves them that closes
    },
    files.map(([name, content]) => [name, JSON.stringify(content)] as const),
  );
  await (address ? page.goto(address) : page.goBack());
}
/** The files of the person at work: src/platform/files.web.ts encrypts them. */
async function readFiles(page: Page): Promise<Kept> {
  const texts = await page.evaluate(async () => {
    const resultOf = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const database = await resultOf(indexedDB.open('platform'));
    const table = database.transaction('values').objectStore('values');
    const [names, records, key] = await Promise.all([
      resultOf(table.getAllKeys() as IDBRequest<string[]>),
      resultOf(table.getAll()),
      resultOf<CryptoKey>(table.get('key')),
    ]);
    database.close();
    const stored = names.map(async (name, at) => {
      const { sealed } = records[at] as { sealed?: { iv: BufferSource; data: BufferSource } };
      if (!sealed) return [];
      const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, key, sealed.data);
      return [[name, new TextDecoder().decode(text)]];
    });
    const leftByClosingPages = Object.entries(localStorage).filter(([name]) => /^file\..*@/.test(name));
    return Object.fromEntries([...(await Promise.all(stored)).flat(), ...leftByClosingPages]) as Record<string, string>;
  });
  const kept = Object.entries(texts).filter(([, text]) => text); // without those that are being removed
  return Object.fromEntries(kept.map(([name, text]) => [name, JSON.parse(text) as unknown]));
}
