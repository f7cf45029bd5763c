import type { ImageProps } from 'react-native';

export type WatchedPicture = Pick<ImageProps, 'onLoadStart' | 'onLoadEnd' | 'onError' | 'fadeDuration'>;
/** Tells whether a picture is still on its way; `props` are for its element. */
export function watchPicture(): { isLoading: () => boolean; props: WatchedPicture } {
  let isLoading: boolean | undefined;
  const end = () => void (isLoading = false);
  return {
    isLoading: () => Boolean(isLoading),
    props: {
      // If the picture is there at once, an iPhone tells its start after its end.
      onLoadStart: () => void (isLoading = isLoading === undefined),
      onLoadEnd: end,
      onError: end, // on Android a failure has no other end
      fadeDuration: 0, // otherwise Android shows it little by little after its end
    },
  };
}
