import { Directory, Paths } from 'expo-file-system';

function clear(folder: Directory, isNeeded: (name: string) => boolean, isOfPictures = false): void {
  for (const one of folder.list())
    if (one instanceof Directory) {
      if (isOfPictures || /image/i.test(one.name)) clear(one, isNeeded, true);
    } else if ((isOfPictures || /\.(jpe?g|png)$/i.test(one.name)) && !isNeeded(one.name)) {
      try {
        one.delete();
      } catch {
        // The phone itself was quicker.
      }
    }
}
/** Copies of pictures that were shown, picked and shared: a phone keeps them until it has no room left. */
export const clearPictures = (isNeeded: (name: string) => boolean): void => clear(Paths.cache, isNeeded);
