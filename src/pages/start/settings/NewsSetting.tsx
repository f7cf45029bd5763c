import { View } from 'react-native';
import { Card, TitledPage } from '@/components';
import { FieldRow } from '@/components/rows/FieldRow';
import { useAppNavigation } from '@/core/navigation';
import { t, type TextKey } from '@/core/texts';
import { scaleSize } from '@/kit/units';

const rows: readonly { label: TextKey; note: TextKey; route: 'decorating' | 'orderEvaluation' }[] = [
  { label: '裱花业务', note: '裱花间订单变更时通知', route: 'decorating' },
  { label: 'order_evalution', note: '订单收到评价时通知', route: 'orderEvaluation' },
];
/** Which events send a notice. */
export function NewsSetting() {
  const { goBack, navigate } = useAppNavigation();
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
              onPress={() => navigate(route)}
            />
          ))}
        </Card>
      </View>
    </TitledPage>
  );
}
