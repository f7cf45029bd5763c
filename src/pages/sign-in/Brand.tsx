import { View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';

/** The sign of the app with its name. */
export const Brand = () => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 14, marginBottom: scaleSize(40) }}>
    <Svg width={56} height={56} viewBox="0 0 56 56" aria-hidden>
      <Defs>
        <LinearGradient id="brand" x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#4C8BFF" />
          <Stop offset="1" stopColor="#226BF3" />
        </LinearGradient>
      </Defs>
      <Rect width="56" height="56" rx="15" fill="url(#brand)" />
      <Path
        d="M15 25l3-9h20l3 9a4.300 4.300 0 0 1-8.700.6 4.300 4.300 0 0 1-8.600 0A4.300 4.300 0 0 1 15 25Z"
        fill="#fff"
      />
      <Path
        d="M18 33v7.500h20V33"
        fill="none"
        stroke="#fff"
        strokeWidth="3.6"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
    <View style={{ flex: 1 }}>
      <Text role="heading" size="h1" color="dark" fontWeight="700">
        {t('app_name')}
      </Text>
      <Text size="xs">{t('app_purpose')}</Text>
    </View>
  </View>
);
