import { TitledPage } from '@/components';
import { EmptyState } from '@/components/feedback/EmptyState';
import { useAppNavigation } from '@/core/navigation';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { WebPage } from '@/platform/WebPage';

// The page that measures the connection is a setting of the build.
const address = process.env.EXPO_PUBLIC_NET_CHECK;
export function NetCheck() {
  const { goBack } = useAppNavigation();
  const connected = useAppInfo(({ system }) => system.netStatus);
  return (
    <TitledPage title={t('network_test')} onBack={goBack}>
      {address ? (
        <WebPage of={{ address }} />
      ) : (
        <EmptyState title={t('net_check_unset', { state: t(connected ? 'net_on' : 'net_off') })} />
      )}
    </TitledPage>
  );
}
