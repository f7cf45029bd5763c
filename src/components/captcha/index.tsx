import { View } from 'react-native';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { SheetPanel } from '@/kit/base/Sheet';
import { scaleSize } from '@/kit/units';
import { SlideCaptcha } from './SlideCaptcha';

export { SlideCaptcha };
/** Puts the puzzle over the page; undefined when the user turned back. */
export const solveCaptcha = (): Promise<string | undefined> =>
  new Promise((done) => {
    const end = (verification?: string) => {
      Portal.remove(key);
      done(verification);
    };
    const key = Portal.add(
      <SheetPanel title={t('safety_check')} onClose={() => end()}>
        <View style={{ paddingVertical: scaleSize(20) }}>
          <SlideCaptcha onSlideCaptchaSolved={(verification) => setTimeout(end, 400, verification)} />
        </View>
      </SheetPanel>,
      end,
    );
  });
