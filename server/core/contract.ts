// Refuses what the real services would refuse. The stand-in imports the app's records: without this it would follow every
// renamed field, and no test would notice.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { HonoRequest } from 'hono';

/** Browser tests print errors of the stand-in: a page shows why a call was refused only for a moment. */
const complain = (text: string): string => {
  console.error(text);
  return text;
};
/** The services' calls, and the fields that some of them need. */
export const calls: ReadonlyMap<string, readonly string[]> = new Map(
  readFileSync(join(__dirname, 'calls.txt'), 'utf8')
    .split(/\r?\n/)
    .map((line) => {
      const [method = '', path = '', ...neededFields] = line.split(' ');
      return [`${method} ${path}`, neededFields];
    }),
);
export function missingFieldIn(data: object, endpoint: string): string | undefined {
  const isMissing = (name: string) => !(name in data) && !JSON.stringify(data).includes(`"${name}":`);
  const missingField = calls.get(endpoint)?.find(isMissing);
  return missingField && complain(`The services need the field "${missingField}" in ${endpoint}`);
}
/** Why the services would refuse this call, whatever it is about. */
export async function contractErrorOf(call: HonoRequest): Promise<string | undefined> {
  const isForm = call.header('content-type')?.startsWith('multipart/');
  const body = isForm ? JSON.stringify(await call.parseBody()) : await call.text();
  // The id in the path may also be the whole body.
  const isValid = body ? isJson(body) || call.path.endsWith(`/${body}.json`) : /GET|DELETE/.test(call.method);
  if (!isValid) return complain(`The services refuse a ${call.method} without a JSON body: ${call.path}`);
  return unknownFieldIn(JSON.stringify(call.queries()) + body);
}
const isJson = (text: string): boolean => {
  try {
    return JSON.parse(text) !== null;
  } catch {
    return false;
  }
};
/** Keys that are ids, codes or Chinese names aren't fields. The list is read each time, so a new name counts at once. */
export function unknownFieldIn(json: string): string | undefined {
  const fieldNames = new Set(readFileSync(join(__dirname, 'fieldNames.txt'), 'utf8').match(/^\w+$/gm));
  const unknownName = json.match(/(?<=")[a-z]\w*(?=":)/g)?.find((name) => !fieldNames.has(name));
  return (
    unknownName &&
    complain(`The services have no field "${unknownName}". If it is new there, add it to server/core/fieldNames.txt`)
  );
}
