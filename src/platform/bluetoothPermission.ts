import { PermissionsAndroid, Platform } from 'react-native';
import { askOneAtATime } from './permissionQueue';

const { ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION, BLUETOOTH_SCAN, BLUETOOTH_CONNECT } =
  PermissionsAndroid.PERMISSIONS;

/** What the phone's settings call it. */
export const bluetoothRight: 'nearby' | 'location' | 'bluetooth' =
  Platform.OS !== 'android' ? 'bluetooth' : Platform.Version >= 31 ? 'nearby' : 'location';
/**
 * Android 12 has permissions for Bluetooth. Before, only a search needs one, for the location: printers that were found
 * print without it, as Android may take it back when the app is left. iOS asks by itself.
 */
export async function bluetoothAllowed(searches = false): Promise<boolean> {
  if (Platform.OS !== 'android' || (bluetoothRight === 'location' && !searches)) return true;
  const rights =
    bluetoothRight === 'nearby' ? [BLUETOOTH_SCAN, BLUETOOTH_CONNECT] : [ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION];
  const granted = await Promise.all(rights.map((right) => PermissionsAndroid.check(right)));
  if (granted.every(Boolean) || !searches) return granted.every(Boolean);
  const answers = await askOneAtATime(() => PermissionsAndroid.requestMultiple(rights));
  return rights.every((right) => answers[right] === 'granted');
}
