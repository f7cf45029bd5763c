// Takes crashes and log lines from the first moment on; crashReporting.ts decides where they go.
export type LogLevel = 'error' | 'warning' | 'info' | 'log';
export interface Crash {
  error: unknown;
  title: string;
  /** Ids and counts, never what somebody typed. */
  metaData: Readonly<Record<string, unknown>>;
  level: LogLevel;
}
export interface LogLine {
  text: string;
  level: string;
  trace: string;
  at: Date;
}
interface Reporter {
  crash: (crash: Crash) => void;
  line: (line: LogLine) => void;
}
let reporter: Reporter | undefined;
const pending: (() => void)[] = [];
/** Sets the reporter, and gives it what was reported while the app started. */
export function reportTo(target: Reporter): void {
  reporter = target;
  for (const send of pending.splice(0)) send();
}
const report = (send: (to: Reporter) => void): void => {
  if (reporter) send(reporter);
  else pending.push(() => reporter && send(reporter));
};
export const processError = (
  error?: unknown,
  title = '',
  metaData: Crash['metaData'] = {},
  level: LogLevel = 'error',
): void => report((target) => target.crash({ error, title, metaData, level }));
/** A line of the diagnostic log: what was done, with ids. */
export const toviLog = (text: string, level = 'INFO', trace = ''): void => {
  const line = { text, level, trace, at: new Date() };
  report((target) => target.line(line));
};
