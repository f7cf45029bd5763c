import { View } from 'react-native';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { SheetPanel } from '@/kit';
import { scaleSize } from '@/kit/units';
import { SlideCaptcha } from './SlideCaptcha';

export { SlideCaptcha };
/** Puts the puzzle over the page; undefined when the user turned back. */
export const solveCaptcha = (): Promise<string | undefined> =>
  new Promise((resolve) => {
    const close = (verification?: string) => {
      Portal.remove(key);
      resolve(verification);
    };
    const key = Portal.add(
      <SheetPanel title={t('safety_check')} onClose={() => close()}>
        <View style={{ paddingVertical: scaleSize(20) }}>
          <SlideCaptcha onSlideCaptchaSolved={(verification) => setTimeout(close, 400, verification)} />
        </View>
      </SheetPanel>,
      close,
    );
  });
