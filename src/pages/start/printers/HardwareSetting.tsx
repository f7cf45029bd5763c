import { ScrollView } from 'react-native';
import { Card, CardRow, TitledPage } from '@/components';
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
          <CardRow type="select" label={t('printer')} placeholder="" onSelect={() => navigate('hardwareList')} />
          {Boolean(emulatedPrinters) && (
            <CardRow
              type="select"
              label={t('emulated_paper')}
              labelWidth="auto"
              placeholder=""
              onSelect={() => openByName('developmentPrints')}
            />
          )}
        </Card>
      </ScrollView>
    </TitledPage>
  );
}
