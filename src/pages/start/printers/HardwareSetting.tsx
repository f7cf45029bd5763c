import { ScrollView } from 'react-native';
import { Card, SettingRow, TitledPage } from '@/components';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { scaleSize } from '@/kit/units';
import { emulatedPrinters } from '@/printing/emulated/link'; // none in a release

export function HardwareSetting() {
  const { goBack, navigate, openByName } = useAppNavigation();
  return (
    <TitledPage title={t('hardware_settings')} onBack={goBack}>
      <ScrollView contentContainerStyle={{ padding: scaleSize(10) }}>
        <Card cardFlex={false} showHeader={false} emptyPaddingVertical>
          <SettingRow label={t('printer')} onPress={() => navigate('hardwareList')} />
          {Boolean(emulatedPrinters) && (
            <SettingRow label={t('emulated_paper')} onPress={() => openByName('developmentPrints')} />
          )}
        </Card>
      </ScrollView>
    </TitledPage>
  );
}
