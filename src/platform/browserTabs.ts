/** Tabs of one browser share what the app keeps. On a phone there is only one. */
export const oneTabAtATime = <T>(_name: string, work: () => Promise<T>): Promise<T> => work();
/** Names this tab among those of its browser; 0: there are no others. */
export const thisTab: number = 0;
/** Sends a word to the other tabs. */
export const postToTabs = (_what: string): void => undefined;
export const onTabMessage = (_hear: (message: string) => void): void => undefined;
