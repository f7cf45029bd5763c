import { ScrollView } from 'react-native';
import { Card, CardRow, TitledPage } from '@/components';
import { useAppNavigation } from '@/core/navigation';
import { store, useAppInfo } from '@/core/store';
import { changeReminderSetting, type ReminderSettings as Switches } from '@/core/store/system';
import { t, type TextKey } from '@/core/texts';
import { scaleSize } from '@/kit/units';

const rows: readonly [key: keyof Switches, label: TextKey][] = [
  ['reserve_enable', 'advance_order'],
  ['online_store_mp_enable', 'online_order'],
  ['new_order_reminder_enable', 'new_order_reminder'],
  ['refund_order_reminder_enable', 'refund_order_reminder'],
  ['reminder_shock_enable', 'voice_reminder_shock'],
];
/** What this phone announces of the store's orders. */
export function ReminderSettings() {
  const { goBack } = useAppNavigation();
  const switches = useAppInfo(({ system }) => system.reminderSettings);
  const change = (key: keyof Switches, on: boolean) =>
    store.dispatch(changeReminderSetting({ ...store.getState().system.reminderSettings, [key]: on }));
  return (
    <TitledPage title={t('reminders')} onBack={goBack}>
      <ScrollView contentContainerStyle={{ padding: scaleSize(10) }}>
        <Card showHeader={false} emptyPaddingVertical>
          {rows.map(([key, label], at) => (
            <CardRow
              key={key}
              type="switch"
              label={t(label)}
              labelWidth="auto"
              value={Boolean(switches[key])}
              showDivider={at < rows.length - 1}
              onSwitch={(on) => change(key, on)}
            />
          ))}
        </Card>
      </ScrollView>
    </TitledPage>
  );
}
