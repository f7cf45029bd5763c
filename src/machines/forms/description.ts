// What a form page says about itself. Only types: nothing here runs.
// Fields hold text keys; functions return finished texts. An example, which `formPage` turns into a screen:
//
//   const nameForm: FormKind<Staff, { id: string }> = {
//     title: () => t('edit_name'),
//     load: ({ id }) => getStaff(id),
//     cards: [{ rows: [{ label: 'name', kind: 'text', field: 'name', required: true, max: 20 }] }],
//     actions: [{ label: 'save', call: (staff) => updateStaff(staff), crashTitle: '保存姓名异常' }],
//   };
//   export const NamePage = formPage(nameForm);
import type { ComponentType, ReactElement } from 'react';
import type { Step } from '@/components/calls/steps';
import type { ActionBase, Change, Conditional, EditedRecord, Options } from '@/components/types';
import type { DraftKey } from '@/core/drafts';
import type { OperationLogRecord } from '@/core/logging/systemLog';
import type { AppNavigation } from '@/core/navigation';
import type { Decimal } from '@/core/numbers';
import type { User } from '@/core/rights/user';
import type { ApiResult, CallError, Upload } from '@/core/server/http';
import type { CallStatus } from '@/core/server/lostCall';
import type { TextKey, TextWith } from '@/core/texts';
import type { IconName } from '@/kit';
import type { Years } from '@/kit/pickDateTime';
import type { Merger } from './merge';

/** A page on which one record V is written. P: the parameters of its route; A: the answer to its calls. */
export interface FormKind<V extends object, P = object, A = unknown> {
  title(params: P): string;
  readOnlyTitle?: TextKey; // where the record can't be edited; absent: `title`
  load(params: P, user: User): V | Promise<ApiResult<V>>; // the record to begin with: a new one, or the server's
  isEditable?(values: V, user: User, params: P): boolean; // absent: always
  cards: readonly (CardKind<V> | RepeatedCard<V>)[];
  steps?: readonly TextKey[]; // of a long form: a card's `step` says to which it belongs
  actions: readonly FormAction<V, P, A>[]; // the buttons below, the main one last
  pageButtons?: readonly PageButton<V>[]; // before the actions
  hasCancelButton?: true;
  /** Before changes are given up. Absent: the usual question; false: none. */
  confirmLeave?: false | ((values: V, params: P) => LeaveAnswer | Promise<LeaveAnswer>);
  draft?: FormDraftKind<V>; // absent: unsaved changes are lost with the page
  Header?: ComponentType<{ form: EditedRecord<V>; isEditable: boolean; params: P }>; // above the cards; doesn't scroll
  /** For thousands of entries: a list that scrolls itself. `header`: the cards, for its top. */
  List?: ComponentType<{ form: EditedRecord<V>; isEditable: boolean; header: ReactElement }>;
}
/** How the phone keeps unsaved changes: in a draft for each stored record, and one for a new record. */
interface FormDraftKind<V> {
  key: DraftKey; // begins the name of its files
  id(values: V): string | undefined; // undefined: a new record
  /** Records with different suffixes have drafts of their own, also new ones. Undefined: no draft is kept. */
  keySuffix?(values: V): string | undefined;
  reloadedFields?: readonly (keyof V)[]; // what nobody edits: it always comes from `load`
  storedNames?: Readonly<Record<string, string>>; // fields that drafts keep under another name, as earlier releases did
  merger?: Merger<V>; // merges the draft with a colleague's changes, for records that hold lists
}

/** 'keep': leave, and keep the draft. True or 'drop': leave without it. False or undefined: stay. */
export type LeaveAnswer = boolean | 'keep' | 'drop' | undefined;
/**
 * A text's key, or how the text is made of the record. Rows use these names and not what they stand for: otherwise the
 * compiler compares all texts of the app with each other wherever a row is passed on, and needs four times as long.
 */
export type Wording<V> = TextKey | ((values: V) => string);
export type OptionalWording<V> = Wording<V> | undefined;

export interface CardKind<V> extends Conditional<V> {
  title?: OptionalWording<V>;
  rows: readonly (RowKind<V> | Repeated<V, RowKind<V>>)[];
  step?: number; // the index in the form's `steps`; absent: 0
  titleButton?: CardButton<V>; // at the right end of the title
  addButton?: CardButton<V>; // below its rows: adds one
  startsFolded?(values: V): boolean; // only its title is shown, until it is pressed or a row in it is wrong
  Footer?: ComponentType<{ form: EditedRecord<V>; isEditable: boolean }>; // below the rows, for what no row can show
  describe?(values: V): string; // its values as text, for a user who must choose between a colleague's change and his own
}
/** A card or a row for each entry of a list in the record. */
export interface Repeated<V, T> {
  count(values: V): number;
  create(at: number, values: V): T; // called once for each position
  field?: undefined; // distinguishes it from a row
}
export interface RepeatedCard<V> extends Repeated<V, CardKind<V>> {
  addButton?: CardButton<V>; // below the last card: adds an entry
  step?: number;
}
export interface CardButton<V> extends Conditional<V> {
  label: TextKey;
  question?(values: V): string | undefined; // asked first, if something gets lost
  /** Gives the changed record, or the reason why it can't be changed. Undefined: the user turned back. */
  onPress(values: V): V | string | Promise<Change<V> | undefined>;
}
/** A button to another page that changes the whole record, such as the order of its entries. */
export interface PageButton<V> extends Conditional<V> {
  label: TextKey;
  icon?: IconName; // over the label
  onReadOnlyPage?: true; // also on a read-only page
  isEnabled?(values: V): boolean; // grey until then
  open(values: V, user: User): Promise<Change<V> | undefined>; // undefined: the user turned back
}

/** What every row can have. A row that isn't visible isn't checked. */
interface RowBase<V> extends Conditional<V> {
  label: Wording<V>;
  subtitle?: TextKey; // a grey line below the label
  help?: TextKey; // behind a question mark
  image?(values: V): string | undefined; // before the label: the address of a small picture
  placeholder?: OptionalWording<V>;
  unit?: OptionalWording<V>;
  Suffix?: ComponentType<{ form: EditedRecord<V> }>; // a control behind the field
  required?: true | ((values: V, user: User) => boolean);
  requiredText?: TextKey; // the error of the empty field; absent: the usual one
  validate?(values: V): string | undefined; // the error of a filled field
  isReadOnly?(values: V, user: User): boolean;
  readOnlyReason?(values: V): string | undefined; // behind an information sign
  showDetails?(values: V): void; // called by a press on a read-only value
  detailsLink?: TextWith<'count'>; // on a read-only page: the text to press for that
  isMasked?(user: User): boolean; // shows "***"
}
/** For values that are chosen, not typed. */
interface Picked<V> {
  question?(values: V): string | undefined; // before another value is chosen
  appLog?: string; // the value's name in the app log, before 改为 and what was chosen
}
export interface Picture {
  id?: string;
  src?: string; // on the server
  uri?: string; // on the phone
  fileName?: string;
  type?: string;
}
type Limit<V, T> = T | ((values: V) => T | undefined);
/** The controls that fit a value of type T: a text, which may also be a date or a decimal number; a number, and so on. */
type Control<V, T> =
  | ([T] extends [string] ? TextControl<V> | DateControl<V> | NumberControl<V> : never)
  | ([T] extends [number] ? { kind: 'integer'; min?: Limit<V, Decimal>; max?: Limit<V, Decimal> } : never)
  | ([T] extends [boolean] ? { kind: 'switch' } & Picked<V> : never)
  | ([T] extends [string | number | boolean] ? OptionsControl<V, T> : never)
  | ([T] extends [readonly string[]]
      ? { kind: 'checkboxes'; options: Options | ((values: V) => Options) } & Picked<V>
      : never)
  | ([T] extends [readonly Picture[]] ? PicturesControl : never);
interface TextControl<V> {
  kind: 'text';
  max?: Limit<V, number>; // characters
  strip?: RegExp; // what is removed while the user types
  multiline?: true | 'box'; // 'box': below its label, with the number of characters
  inputType?: 'number' | 'email' | 'password' | 'pin' | 'code';
  isPhone?: true; // where it can't be changed, its digits are in groups
}
interface DateControl<V> extends Picked<V> {
  kind: 'date';
  precision?: 'minutes' | 'seconds'; // absent: the day
  years?: Years; // of a day; absent: from 2000 until ten years from now
  canClear?: true;
}
/** Its value stays decimal text, such as "2.50". */
interface NumberControl<V> {
  kind: 'number';
  decimals?: number;
  min?: Limit<V, Decimal>;
  max?: Limit<V, Decimal>;
  capped?: true; // a higher number becomes `max`; absent: it is refused, and the text stays as it was
  takesBarcodes?: true;
}
/** One of several options: up to three are buttons in the row, more are in a sheet. */
interface OptionsControl<V, T> extends Picked<V> {
  kind: 'options';
  options: Options<T> | ((values: V) => Options<T>);
  inSheet?: true; // also up to three
}
/** Picked pictures are on the phone at first: the action's `call` sends them with `storePictures`. */
interface PicturesControl {
  kind: 'pictures';
  maxCount: number;
  hasCover?: true; // each is cropped when it is picked, and the first one is the record's cover
  originalsUpToMB?: number; // sent as they were picked, up to this size; absent: large ones are made smaller
}

type KeyOf<V> = keyof { [K in keyof V as string extends K ? never : K]: true } & string;
type IsPart<T> = T extends readonly unknown[] ? false : T extends object ? true : false;
/** A field of the record or of one of its parts: 'name', 'product_setting.barcode_length'. */
export type Path<V> = {
  [K in KeyOf<V>]: IsPart<NonNullable<V[K]>> extends true ? `${K}.${KeyOf<NonNullable<V[K]>>}` : K;
}[KeyOf<V>];
type ValueAt<V, P> = P extends `${infer K}.${infer Inner}`
  ? K extends keyof V
    ? ValueAt<NonNullable<V[K]>, Inner>
    : never
  : P extends keyof V
    ? V[P]
    : never;

/** The row of a field. */
type FieldValue<V> = {
  [P in Path<V>]: {
    field: P;
    /** For entries that change more than this field, or may be refused: then it gives the reason. */
    setValue?(values: V, entry: NonNullable<ValueAt<V, P>>): V | string;
  } & Control<V, NonNullable<ValueAt<V, P>>>;
}[Path<V>];
/** The row of a value that no single field holds. */
interface ComputedValue<V, T> {
  field?: undefined;
  getValue(values: V): T | undefined;
  setValue(values: V, entry: T): V | string; // a string: why the entry is refused
}
/** A value that is chosen on another page or in a sheet. */
interface ChosenValue<V> extends Picked<V> {
  field?: undefined;
  kind: 'choose';
  getValue(values: V): string | undefined; // as the row shows it
  choose(values: V, user: User): Promise<Change<V> | undefined>; // undefined: the user turned back
  clear?: Change<V>; // absent: the choice can't be taken back
}
/** One picture that is sent as soon as it is picked. Until it has arrived it has no `id`, and counts as missing. */
interface PictureValue<V> {
  field?: undefined;
  kind: 'picture';
  getValue(values: V): Picture | undefined;
  setValue(values: V, picture: Picture | undefined): V; // undefined: the user has removed it
  upload(part: { file: Upload }): Promise<ApiResult<Picture>>;
}
interface ReadOnlyValue<V> {
  field?: undefined;
  kind: 'readOnly';
  getValue(values: V): string | undefined;
}
export type ChosenRow<V> = RowBase<V> & ChosenValue<V>;
export type PictureRow<V> = RowBase<V> & PictureValue<V>;
export type RowKind<V> =
  | ChosenRow<V>
  | (RowBase<V> &
      (
        | FieldValue<V>
        | (ComputedValue<V, string> & Control<V, string>)
        | (ComputedValue<V, boolean> & Control<V, boolean>)
        | PictureValue<V>
        | ReadOnlyValue<V>
      ));

export interface FormContext<V, P> {
  form: EditedRecord<V>; // `changeSilently` notes what is done already, so that a second try doesn't repeat it
  params: P;
  user: User;
}
/** A button below the form, or an entry of its menu. The members are in the order in which they are called. */
export interface FormAction<V, P, A> extends ActionBase<V> {
  inMenu?: true; // in the menu of the page's head
  onReadOnlyPage?: true; // also on a read-only page
  isEnabled?(values: V): boolean; // grey until then

  // Before the call. An action isn't carried out while a row is wrong or a required one is empty, except:
  isDestructive?: true; // it deletes something for good, so wrong rows don't matter
  acceptsStoredErrors?: true; // wrong values don't matter if nothing was changed: they were stored before
  acceptsEmptyRows?: true; // only pictures that haven't been sent matter: the rest is filled in later
  question?(values: V, user: User, params: P, opened: V): string | ReactElement | Promise<string>; // '': none
  /** Adds what is still missing, perhaps from another page. Undefined: the user turned back. */
  prepare?(values: V, context: FormContext<V, P>): Promise<((current: V) => V) | undefined>;

  /** Absent: nothing is sent, and `onDone` leads on. Undefined: nothing was done, and the user knows why. */
  call?(values: V, context: FormContext<V, P>): Promise<ApiResult<A> | undefined>;
  loadingText?: TextKey;

  // If the answer got lost, the record may be stored all the same:
  /** Reads whether it is done, and what the lost answer would have said. Absent: nobody can tell. */
  findAnswer?(sent: V, context: FormContext<V, P>): Promise<CallStatus<A>>;
  creates?(values: V): boolean; // it makes a new record, which isn't sent again without a question
  parentId?(params: P): string; // what new records belong to: only within it that question is asked; absent: the store
  duplicateTexts?: readonly [isThere: TextKey, mayBe: TextKey]; // the texts of that question; absent: the usual ones
  movesMoney?: Step<A>['movesMoney'];
  /**
   * The new record was found on the server, but the form has been changed since. Takes the stored record over into the
   * form, and sends nothing. False: that isn't possible, so the user is asked.
   */
  adopt?(created: V, context: FormContext<V, P>): boolean;

  // Afterwards:
  onRefused?(refusal: CallError, context: FormContext<V, P>): void; // absent: a toast says why
  /** Absent: a toast says that the record is saved or deleted, and the page closes. `leave`: lets it close unasked. */
  onDone?(answer: A, context: FormContext<V, P> & { leave(): AppNavigation }): void;
  operationLog?(values: V, context: FormContext<V, P> & { answer: A; opened: V }): OperationLogRecord | undefined;
  appLog?(values: V, context: FormContext<V, P>): string | undefined;
  crashTitle: string | ((context: FormContext<V, P>) => string); // of the crash report, if the action breaks
}
