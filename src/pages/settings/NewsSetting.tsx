import { View } from 'react-native';
import { Card, TitledPage } from '@/components';
import { FieldRow } from '@/components/forms';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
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
            <FieldRow
              key={route}
              label={t(label)}
              below={t(note)}
              labelWidth="auto"
              arrow
              divider={at < rows.length - 1}
              onPress={() => openByName(route) || Toast.info(t('feature_not_open'))}
            />
          ))}
        </Card>
      </View>
    </TitledPage>
  );
}
