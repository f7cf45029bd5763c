/** Tabs of one browser share what the app keeps. On a phone there is only one. */
export const oneTabAtATime = <T>(_name: string, work: () => Promise<T>): Promise<T> => work();
export const tellTabs = (): void => undefined;
export const hearTabs = (_hear: () => void): void => undefined;
