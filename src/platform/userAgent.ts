import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** How the server tells the two kinds of phones apart. */
export const versionLetter = Platform.OS === 'ios' ? 'B' : 'A';
/** It names the phone's model, some of which have Chinese names: Android sends no call whose headers hold such letters. */
export const getUserAgent = async (): Promise<string> =>
  ((await Constants.getWebViewUserAgentAsync()) ?? '').replace(/[^ -~]/g, '');
