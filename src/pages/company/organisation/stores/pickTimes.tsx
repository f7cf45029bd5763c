import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { SheetPanel } from '@/kit/base/Sheet';
import { Wheels } from '@/kit/base/Wheels';
import { scaleSize } from '@/kit/units';

/** Start and end, "HH:mm". */
export type Times = readonly [start: string, end: string];
const upTo = (last: number) => Array.from({ length: last + 1 }, (_, at) => String(at).padStart(2, '0'));
const HOURS = upTo(23);
const MINUTES = upTo(59);

interface Props {
  title: string;
  times: Times;
}
function TimesSheet({ title, times, end }: Props & { end: (times?: Times) => void }) {
  const [now, setNow] = useState(() => times.flatMap((time) => time.split(':').map(Number)));
  const wheels = now.map((at, n) => ({
    at,
    options: n % 2 ? MINUTES : HOURS,
    unit: t(n % 2 ? 'minute' : 'hour'),
  }));
  const [from = 0, fromMinute = 0, to = 0, toMinute = 0] = now;
  const confirm = () => end([`${HOURS[from]}:${MINUTES[fromMinute]}`, `${HOURS[to]}:${MINUTES[toMinute]}`]);
  return (
    <SheetPanel title={title} onClose={() => end()} confirm={{ text: t('confirm'), onPress: confirm }}>
      <View style={styles.heads}>
        {(['opens_at', 'closes_at'] as const).map((head) => (
          <Text key={head} size="xs" color="dark" fontWeight="500" textAlign="center" style={{ flex: 1 }}>
            {t(head)}
          </Text>
        ))}
      </View>
      <Wheels
        wheels={wheels}
        onTurn={(wheel, option) => setNow((was) => was.map((at, n) => (n === wheel ? option : at)))}
      />
    </SheetPanel>
  );
}
const styles = StyleSheet.create({
  heads: { flexDirection: 'row', paddingTop: scaleSize(12), paddingHorizontal: scaleSize(10) },
});

/** Asks from when to when; undefined when the user turned back. */
export const pickTimes = (asked: Props): Promise<Times | undefined> =>
  new Promise((done) => {
    const end = (times?: Times) => {
      Portal.remove(key);
      done(times);
    };
    const key = Portal.add(<TimesSheet {...asked} end={end} />, () => end());
  });
