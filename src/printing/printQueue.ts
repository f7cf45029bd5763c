// The one way to a printer: its jobs go one after another, each to its end.
import { toviLog } from '@/core/logging/logger';
import { delay, withTimeout } from '@/core/wait';
import {
  type FoundPrinter,
  Hindered,
  type Hindrance,
  NotPaired,
  type PrinterLink,
  type Wire,
} from '@/platform/printerLink';
import { links } from './linkTypes';

/** How a saved printer is reached. */
export interface PrinterAddress {
  link_type?: string;
  printer_model_code?: string;
}
export type PrintOutcome = 'done' | 'unpaired' | 'failed';
const ANSWER_TIMEOUT = 7000;
const withAnswerTimeout = <T>(step: Promise<T>): Promise<T> => withTimeout(step, ANSWER_TIMEOUT, 'no answer');
const disconnectQuietly = (link: PrinterLink, address: string): Promise<void> =>
  withTimeout(link.disconnect(address), 1000, '').catch(() => undefined);

/** Ends when no printer is being connected to any more. */
let connecting: Promise<unknown> = Promise.resolve();
/**
 * Android connects to one Bluetooth LE printer after another. So the time limit begins when those before have ended: one
 * that is off would use up the time of all others.
 */
function connectTo(link: PrinterLink, address: string): Promise<Wire> {
  const wire = link.connect(address);
  const end = Promise.race([wire, connecting.then(() => withAnswerTimeout(wire))]).catch(async (error: unknown) => {
    await disconnectQuietly(link, address); // while the try waits, Android neither searches nor begins another
    throw error;
  });
  connecting = Promise.allSettled([connecting, end]);
  return end;
}

const queues = new Map<string, Promise<unknown>>();
/** Printers that got only a part of a job, with the number of bytes that they still wait for. */
const brokenJobs = new Map<string, number>();

/** Never fails: a printer that isn't there is an everyday thing. */
function enqueue(
  { link_type = 'BLUETOOTH', printer_model_code: address = '' }: PrinterAddress,
  job: (link: PrinterLink, address: string, key: string) => Promise<void>,
): Promise<PrintOutcome> {
  const key = `${link_type} ${address}`;
  const run = async (): Promise<PrintOutcome> => {
    const link = links[link_type];
    try {
      if (!link || !address) throw new Error('no way to this printer');
      await job(link, address, key);
      return 'done';
    } catch (error) {
      toviLog(`打印机 ${key}：${String(error)}`, 'WARNING');
      // What is left of this job must not reach the next one.
      if (link && address) await disconnectQuietly(link, address);
      return error instanceof NotPaired ? 'unpaired' : 'failed';
    }
  };
  const queue = (queues.get(key) ?? Promise.resolve()).then(run);
  queues.set(key, queue);
  return queue;
}
async function write(
  { size, write: writeChunk }: Wire,
  bytes: readonly number[],
  onChunk: (offset: number, end: number) => void = () => undefined,
): Promise<void> {
  for (let offset = 0; offset < bytes.length; offset += size) {
    onChunk(offset, Math.min(offset + size, bytes.length));
    await withAnswerTimeout(writeChunk(Uint8Array.from(bytes.slice(offset, offset + size))));
  }
}
interface PrintJob {
  parts: readonly (readonly number[])[];
  /** Slow printers get a pause after each part, in milliseconds. */
  pause?: number;
  /** Bytes that end a part of which so many are lacking. Otherwise the printer would complete it with the next job. */
  abortBytes: (lacking: number) => readonly number[];
  /** Is called with the number of bytes that the printer may have so far. */
  onProgress?: (bytes: number) => void;
}
/** Sends all parts, one after another. "failed": the printer may have got some of them. */
export const sendJob = (
  printer: PrinterAddress,
  { parts, pause = 0, abortBytes, onProgress }: PrintJob,
): Promise<PrintOutcome> =>
  enqueue(printer, async (link, address, key) => {
    await link.prepare?.(address);
    const wire = await connectTo(link, address);
    const lacking = brokenJobs.get(key);
    if (lacking !== undefined) await write(wire, abortBytes(lacking));
    let sentBytes = 0;
    for (const part of parts) {
      await write(wire, part, (offset, end) => {
        brokenJobs.set(key, part.length - offset);
        onProgress?.(sentBytes + end);
      });
      brokenJobs.delete(key);
      sentBytes += part.length;
      if (pause) await delay(pause);
    }
  });

/** Whether the printer answers. One that is found by a search is searched for before the second try. */
export const tryToConnect = (printer: PrinterAddress): Promise<PrintOutcome> =>
  enqueue(printer, async (link, address) => {
    await link.prepare?.(address);
    await connectTo(link, address).catch(async (error: unknown) => {
      if (!link.isFoundBySearch) throw error;
      await link.find(() => undefined);
      await connectTo(link, address);
    });
  });
export const disconnect = (printer: PrinterAddress): Promise<PrintOutcome> =>
  enqueue(printer, (link, address) => withAnswerTimeout(link.disconnect(address)));
/** Returns what prevented the search; undefined: nothing did. */
export async function searchPrinters(
  link_type: string,
  onFound: (printer: FoundPrinter) => void,
  until?: Promise<unknown>,
): Promise<Hindrance | 'failed' | undefined> {
  const link = links[link_type];
  if (!link) return 'none';
  try {
    await link.find(onFound, until);
    return undefined;
  } catch (error) {
    toviLog(`搜索打印机：${String(error)}`, 'WARNING');
    return error instanceof Hindered ? error.by : 'failed';
  }
}
