import { View } from 'react-native';
import { Logo } from '@/components/Logo';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';

/** The sign of the app with its name. */
export const AppLogo = () => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 14, marginBottom: scaleSize(40) }}>
    <Logo />
    <View style={{ flex: 1 }}>
      <Text role="heading" size="h1" color="dark" fontWeight="700">
        {t('app_name')}
      </Text>
      <Text size="xs">{t('app_purpose')}</Text>
    </View>
  </View>
);
