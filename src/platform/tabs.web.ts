const channel = typeof BroadcastChannel === 'undefined' ? undefined : new BroadcastChannel('tabs');
/** Tabs of one browser share what the app keeps. Without a safe address a browser has no locks. */
export const oneTabAtATime = <T>(name: string, work: () => Promise<T>): Promise<T> =>
  navigator.locks ? (navigator.locks.request(name, work) as Promise<T>) : work();
/** The other tabs hear of it. */
// oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
export const tellTabs = (what: string): void => channel?.postMessage(what);
export const hearTabs = (hear: (what: string) => void): void =>
  channel?.addEventListener('message', ({ data }: MessageEvent<string>) => hear(data));
