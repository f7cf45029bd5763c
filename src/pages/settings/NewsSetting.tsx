import { View } from 'react-native';
import { Card, CardRow, TitledPage } from '@/components';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';

const rows: readonly { label: TextKey; note: TextKey; route: string }[] = [
  { label: '裱花业务', note: '裱花间订单变更时通知', route: 'decorating' },
  { label: 'order_evalution', note: '订单收到评价时通知', route: 'orderEvaluation' },
];
/** Which events send a notice. */
export function NewsSetting() {
  const { goBack, openByName } = useAppNavigation();
  return (
    <TitledPage title={t('消息设置')} onBack={goBack}>
      <View style={{ padding: scaleSize(10) }}>
        <Card showHeader={false} emptyPaddingVertical>
          {rows.map(({ label, note, route }, at) => (
            <View key={route} style={{ paddingBottom: scaleSize(10) }}>
              <CardRow
                type="select"
                label={t(label)}
                labelWidth="auto"
                placeholder=""
                showDivider={at < rows.length - 1}
                onSelect={() => openByName(route) || Toast.info(t('feature_not_open'))}
              />
              <Text size="xxs" color="light_gray">
                {t(note)}
              </Text>
            </View>
          ))}
        </Card>
      </View>
    </TitledPage>
  );
}
