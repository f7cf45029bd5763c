import {
  convertDateTimeWithoutUnits,
  convertDateWithoutUnits,
  dateStringFormatWithoutUnits,
  datetimeStringFormatWithoutUnits,
} from '@/core/dates/dates';
import { pickDateTime, type Years } from '@/kit/pickDateTime';

interface PickDayOptions {
  title: string;
  /** "YYYY-MM-DD" or "YYYY-MM-DD HH:mm:ss"; without one it begins at now. */
  selected?: string;
  /** Of a day: absent, it lies between 2000 and ten years from now. */
  years?: Years;
  /** Of a time: 5 without its seconds. */
  parts?: 5 | 6;
}
/** Asks for a day: "YYYY-MM-DD"; undefined when the user turned back. */
export async function pickDay({ title, selected, years }: PickDayOptions): Promise<string | undefined> {
  const parts = await pickDateTime({ title, value: convertDateWithoutUnits(selected), years });
  return parts && dateStringFormatWithoutUnits(parts);
}
/** Asks for a day and a time: "YYYY-MM-DD HH:mm:ss". */
export async function pickTime({ title, selected, parts: partCount }: PickDayOptions): Promise<string | undefined> {
  const parts = await pickDateTime({
    title,
    kind: 'datetime',
    value: convertDateTimeWithoutUnits(selected),
    parts: partCount,
  });
  return parts && datetimeStringFormatWithoutUnits([...parts, '0'].slice(0, 6));
}
