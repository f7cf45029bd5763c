const channel = typeof BroadcastChannel === 'undefined' ? undefined : new BroadcastChannel('tabs');
/** Tabs of one browser share what the app keeps. Without a safe address a browser has no locks. */
export const oneTabAtATime = <T>(name: string, work: () => Promise<T>): Promise<T> =>
  navigator.locks ? (navigator.locks.request(name, work) as Promise<T>) : work();
/** Somebody else is signed in by now, or nobody: the other tabs hear of it. */
// oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
export const tellTabs = (): void => channel?.postMessage('');
export const hearTabs = (hear: () => void): void => channel?.addEventListener('message', hear);
