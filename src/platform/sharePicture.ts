import { shareAsync } from 'expo-sharing';
import type { RefObject } from 'react';
import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** What a view shows, as a picture for other apps. */
export async function sharePicture(view: RefObject<View | null>, _name: string): Promise<void> {
  await shareAsync(await captureRef(view, { format: 'png', quality: 1 }), { mimeType: 'image/png' });
}
