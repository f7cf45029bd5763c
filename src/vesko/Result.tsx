import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { useBackHandler } from '@/core/navigation';
import { scaleSize } from '@/kit/units';
import { Button } from './Button';
import { DefaultText } from './Text';

const size = scaleSize(260);
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#fff' },
  picture: { width: size, height: size, alignItems: 'center' },
  title: { position: 'absolute', bottom: scaleSize(50) },
  buttons: { flexDirection: 'row', justifyContent: 'center', gap: scaleSize(40), marginTop: scaleSize(60) },
});
const Picture = ({ good }: { good: boolean }) => (
  <Svg width={size} height={size} viewBox="0 0 260 260" aria-hidden>
    <Circle cx="130" cy="100" r="76" fill={good ? '#E8F1FF' : '#EEF0FA'} />
    <Circle cx="130" cy="100" r="52" fill={good ? '#226BF3' : '#AEB5E0'} />
    <Path
      d={good ? 'M108 101l16 16l30 -32' : 'M112 82l36 36M148 82l-36 36'}
      stroke="#fff"
      strokeWidth={9}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
    <Path d="M40 180h180l-12 20l12 20h-180l12 -20z" fill={good ? '#226BF3' : '#DDE1F6'} />
  </Svg>
);

export interface ResultProps {
  type?: 'success' | (string & {});
  title?: string;
  message?: ReactNode;
  /** One or two. The device's back runs the first. */
  actions: readonly { text: string; onPress?: () => void }[];
}
/** The page after an operation. */
export function Result({ type, title, message, actions }: ResultProps) {
  const isSuccess = type === 'success';
  const [first, second] = actions;
  useBackHandler(() => first?.onPress?.(), Platform.OS === 'android');
  return (
    <View style={styles.page}>
      <View style={styles.picture}>
        <Picture good={isSuccess} />
        <DefaultText size="normal" color={isSuccess ? '#fff' : '#4656C1'} style={styles.title}>
          {title}
        </DefaultText>
      </View>
      {typeof message === 'string' || typeof message === 'number' ? (
        <DefaultText size="h3" color="dark" style={{ marginHorizontal: scaleSize(50), textAlign: 'center' }}>
          {message}
        </DefaultText>
      ) : (
        message
      )}
      <View style={styles.buttons}>
        {first && (
          <Button size="sm" type="ghost" onPress={first.onPress}>
            {first.text}
          </Button>
        )}
        {second && (
          <Button size="sm" type="primary" onPress={second.onPress}>
            {second.text}
          </Button>
        )}
      </View>
    </View>
  );
}
