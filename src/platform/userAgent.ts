import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** How the server tells the two kinds of phones apart. */
export const versionLetter = Platform.OS === 'ios' ? 'B' : 'A';
export const getUserAgent = async (): Promise<string> => (await Constants.getWebViewUserAgentAsync()) ?? '';
