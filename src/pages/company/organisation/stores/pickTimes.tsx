import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { SheetPanel, Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import { Wheels } from '@/kit/Wheels';

/** Start and end, "HH:mm". */
export type DayTimes = readonly [start: string, end: string];
const numbersUpTo = (max: number) => Array.from({ length: max + 1 }, (_, at) => String(at).padStart(2, '0'));
const HOURS = numbersUpTo(23);
const MINUTES = numbersUpTo(59);

interface Props {
  title: string;
  times: DayTimes;
}
function TimesSheet({ title, times, end }: Props & { end: (times?: DayTimes) => void }) {
  const [positions, setPositions] = useState(() => times.flatMap((time) => time.split(':').map(Number)));
  const wheels = positions.map((at, n) => ({
    at,
    options: n % 2 ? MINUTES : HOURS,
    unit: t(n % 2 ? 'minute' : 'hour'),
  }));
  const [from = 0, fromMinute = 0, to = 0, toMinute = 0] = positions;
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
        onTurn={(wheel, option) => setPositions((current) => current.map((at, n) => (n === wheel ? option : at)))}
      />
    </SheetPanel>
  );
}
const styles = StyleSheet.create({
  heads: { flexDirection: 'row', paddingTop: scaleSize(12), paddingHorizontal: scaleSize(10) },
});

/** Asks from when to when; undefined when the user turned back. */
export const pickTimes = (props: Props): Promise<DayTimes | undefined> =>
  new Promise((resolve) => {
    const close = (times?: DayTimes) => {
      Portal.remove(key);
      resolve(times);
    };
    const key = Portal.add(<TimesSheet {...props} end={close} />, () => close());
  });
