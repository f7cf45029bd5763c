// Read after the first screen: the log file, and the crash service where the build names one.
import { pruneLogs, writeLog } from './diaryFile';
import { type Crash, processError, reportTo } from './report';
import { appVersion, dist } from '../server/header';
import { t } from '../texts';

const DSN = process.env.EXPO_PUBLIC_CRASH_DSN;
const production = process.env.EXPO_PUBLIC_ENVIRONMENT === 'PROD';

/** An exception with its own properties, a record as JSON, a text as it is. */
export function textOf(error: unknown): string {
  if (typeof error === 'string') return error;
  try {
    return error instanceof Error
      ? JSON.stringify(error, Object.getOwnPropertyNames(error))
      : (JSON.stringify(error) ?? '');
  } catch {
    return String(error);
  }
}
/** Without its query: that may hold a password, a code or a token. */
const plain = (address: string): string => address.replace(/\?.*$/s, '');
const NOISE = /TypeError: Network request failed|Error: timeout/;

async function crashService(): Promise<(crash: Crash) => void> {
  if (!DSN) return () => undefined;
  const service = await import('@sentry/react-native');
  service.init({
    dsn: DSN,
    debug: false,
    release: `tovi-app@${appVersion}.${dist}`,
    dist,
    environment: production ? 'production' : 'development',
    tracesSampleRate: 1,
    tracePropagationTargets: [/^\//, 'localhost'],
    beforeBreadcrumb: (crumb) => {
      const { url } = crumb.data ?? {};
      return typeof url === 'string' ? { ...crumb, data: { ...crumb.data, url: plain(url) } } : crumb;
    },
    beforeSend: (event) => {
      if (NOISE.test(JSON.stringify(event.exception?.values ?? []))) return null;
      if (event.request?.url)
        event.request = { ...event.request, url: plain(event.request.url), query_string: undefined };
      return event;
    },
    beforeSendSpan: (span) => ({
      ...span,
      description: span.description && plain(span.description),
      data: Object.fromEntries(
        Object.entries(span.data).flatMap(([key, value]) =>
          key.includes('query') ? [] : [[key, typeof value === 'string' ? plain(value) : value]],
        ),
      ),
    }),
  });
  return ({ error, title: name, metaData, level }) => {
    const env = t(production ? 'formal_environment' : 'test_environment');
    const context = { level, extra: { name, metaData, env } };
    if (level === 'error') service.captureException(new Error(textOf(error)), context);
    else service.captureMessage(textOf(error), context);
  };
}
/** From now on reports are written and sent; what came before follows. */
export async function startReports(): Promise<void> {
  const send = await crashService();
  reportTo({
    line: writeLog,
    crash: (crash) => {
      send(crash);
      writeLog({
        text: `${crash.title}：${plain(textOf(crash.error)).slice(0, 500)}`,
        level: 'ERROR',
        trace: '',
        at: new Date(),
      });
    },
  });
  pruneLogs().catch((error: unknown) => processError(error, '清理日志异常'));
}
