// Screens with their parameters as addresses, for browsers: a reload, the browser's back and a sent link open them.
export interface Visit {
  readonly name: string;
  readonly params?: Readonly<Record<string, unknown>>;
}
const ESCAPE = '~';
/** Servers refuse long addresses. A longer parameter, such as several hundred ids, is replaced by a mark. */
const MAX_LENGTH = 2000;
const MARK = `${ESCAPE}#`;
/** The parameter with the filter of a list, and what addresses call it. */
const FILTER = 'listFilter';
const FILTER_IN_ADDRESS = 'wish';
/** The long parameters, by their marks. */
export type LongParameters = Record<string, string>;
function markOf(text: string): string {
  let sum = 0;
  for (let at = 0; at < text.length; at++) sum = (sum * 31 + text.charCodeAt(at)) % 2 ** 46;
  return MARK + sum.toString(36);
}

const isPlain = (value: unknown): boolean =>
  (Array.isArray(value) ? value : [value]).every(
    (one) => one === null || ['string', 'number', 'boolean'].includes(typeof one),
  );
/** Texts as they are, "~" and JSON for numbers, flags and lists of them; callbacks and records can't be written. */
function encode(value: unknown): string {
  if (typeof value === 'string') return value.startsWith(ESCAPE) ? ESCAPE + JSON.stringify(value) : value;
  return ESCAPE + (isPlain(value) ? JSON.stringify(value) : '');
}
const lengthOf = (text: string): number => new URLSearchParams({ '': text }).toString().length;

/**
 * The address of a screen. Secret parameters are left out, as callbacks are: a reload goes back to the screen below.
 * Adds the parameters that are too long to `longParameters`.
 */
export function toAddress(
  { name: screen, params = {} }: Visit,
  secretParameters: readonly string[] = [],
  longParameters: LongParameters = {},
): string {
  const entries = Object.entries(params).filter(([, value]) => value !== undefined);
  const pairs = entries.map(([key, value]) => {
    const name = key === FILTER ? FILTER_IN_ADDRESS : key;
    const text = secretParameters.includes(key) ? ESCAPE : encode(value);
    if (lengthOf(text) <= MAX_LENGTH) return [name, text];
    const mark = markOf(text);
    longParameters[mark] = text;
    return [name, mark];
  });
  const query = new URLSearchParams(pairs).toString();
  return `/${screen}${query && `?${query}`}`;
}

interface ReadingOptions {
  /** The secret parameters of a screen. */
  secretsOf?: (name: string) => readonly string[] | undefined;
  longParameters?: LongParameters;
}
/**
 * The screen of an address. Undefined when a parameter can only come from the opener. An address that names a secret
 * isn't accepted, either: it comes from outside.
 */
export function fromAddress(
  address: string,
  { secretsOf = () => [], longParameters = {} }: ReadingOptions = {},
): Visit | undefined {
  const [path = '', query] = address.split('?');
  const params: Record<string, unknown> = {};
  for (const [name, encoded] of new URLSearchParams(query)) {
    const key = name === FILTER_IN_ADDRESS ? FILTER : name;
    const text = encoded.startsWith(MARK) ? (longParameters[encoded] ?? ESCAPE) : encoded;
    // Without its filter the list opens with all its rows, as for a colleague who gets the address.
    if (text === ESCAPE && key === FILTER) continue;
    if (text === ESCAPE || secretsOf(path.slice(1))?.includes(key)) return undefined;
    try {
      params[key] = text.startsWith(ESCAPE) ? JSON.parse(text.slice(1)) : text;
    } catch {
      return undefined;
    }
    if (!isPlain(params[key])) return undefined; // somebody made up a record, and the screen would take it for one
  }
  return { name: path.slice(1), params };
}

interface Reload extends ReadingOptions {
  /** The address that the browser shows. */
  address: string;
  /** The addresses of the screens that were open, the lowest first. */
  openAddresses: readonly string[];
  /** The screen at the bottom. */
  firstScreen: string;
  /** `isTyped`: the address isn't one of the screens that were open. */
  canOpen: (name: string, isTyped: boolean) => boolean;
}
/** The screens after a reload, up to the first one that can't open without its opener. */
export function restoreStack({ address, openAddresses, firstScreen, canOpen, ...reading }: Reload): Visit[] {
  const at = openAddresses.lastIndexOf(address);
  const isTyped = at < 0;
  const visits: Visit[] = [{ name: firstScreen }];
  for (const screenAddress of isTyped ? [address] : openAddresses.slice(0, at + 1)) {
    const visit = fromAddress(screenAddress, reading);
    if (visit?.name === firstScreen) visits[0] = visit;
    else if (!visit || !canOpen(visit.name, isTyped)) break;
    else visits.push(visit);
  }
  return visits;
}
