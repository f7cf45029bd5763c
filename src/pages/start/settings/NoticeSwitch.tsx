import { useState } from 'react';
import { View } from 'react-native';
import { Card, SettingRow, TitledPage } from '@/components';
import { useCall } from '@/components/calls';
import { Loaded } from '@/components/page/Loaded';
import { useAppNavigation } from '@/core/navigation';
import { store } from '@/core/store';
import { t, type TextKey } from '@/core/texts';
import { Switch } from '@/kit';
import { scaleSize } from '@/kit/units';
import { getStaffNewsSetting, type NoticeSettings, setStaffNewsSetting } from './api';

type Event = keyof NoticeSettings;
const staffQuery = () => ({ staff_id: store.getState().user.staff?.staff_id });

function NoticeCard({ event, label, first }: { event: Event; label: TextKey; first: boolean }) {
  const [on, setOn] = useState(first);
  const [call, busy] = useCall();
  const change = (next: boolean) =>
    void call(() => setStaffNewsSetting({ ...staffQuery(), [event]: next }), {
      crashTitle: '消息设置',
      onDone: () => setOn(next),
    });
  return (
    <View style={{ padding: scaleSize(10) }}>
      <Card cardFlex={false} showHeader={false} emptyPaddingVertical>
        <SettingRow label={t(label)}>
          <Switch label={t(label)} value={on} disabled={busy} onChange={change} />
        </SettingRow>
      </Card>
    </View>
  );
}
/** Whether one kind of event sends this person a notice. */
const noticeSwitch = (event: Event, title: TextKey, label: TextKey) =>
  function NoticeSwitch() {
    const { goBack } = useAppNavigation();
    return (
      <TitledPage title={t(title)} onBack={goBack}>
        <Loaded id={event} load={() => getStaffNewsSetting(staffQuery())} emptyData={{}}>
          {(settings) => <NoticeCard event={event} label={label} first={settings?.[event] !== false} />}
        </Loaded>
      </TitledPage>
    );
  };
export const Decorating = noticeSwitch('decorating_notice_enable', '裱花业务', '裱花间订单变更时通知');
export const OrderEvaluation = noticeSwitch('order_evaluation_notice_enable', 'order_evalution', '订单收到评价时通知');
