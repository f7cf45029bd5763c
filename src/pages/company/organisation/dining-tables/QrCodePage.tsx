import { useState } from 'react';
import { Image, ScrollView, StyleSheet } from 'react-native';
import { BottomBar } from '@/components/bars/BottomBar';
import { usePress, whileLoading } from '@/components/calls';
import { EmptyState, ErrorState } from '@/components/feedback/EmptyState';
import { TitledPage } from '@/components/page/TitledPage';
import { processError } from '@/core/logging/logger';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { DownloadImage } from '@/platform/downloadImage';
import type { TableQrCode } from './api';
import { isOwnCode } from './diningTable';

async function save(address: string, name: string): Promise<void> {
  try {
    const download = await whileLoading(Promise.resolve(DownloadImage(address, name)), t('downloading_images_wait'));
    if (download?.isOffered) return;
    if (download?.statusCode === 200) Toast.success(t('images_downloaded_successfully'), 1);
    else Toast.fail(t('images_downloaded_failed'));
  } catch (error) {
    processError(error, '图片下载异常');
    Toast.fail(t('images_downloaded_failed'));
  }
}
interface Props {
  info?: Required<TableQrCode>;
  /** The area and name of its table: all codes look alike. */
  table?: string;
}
/** A code that guests scan at their table, to be printed and put there. */
export function QRCode({ info, table = '' }: Props) {
  const { goBack } = useAppNavigation();
  const [press, busy = false] = usePress<true>();
  const [failed, setFailed] = useState(false);
  if (!info?.qr_code_url)
    return (
      <TitledPage title={t('station_qr_codes')} onBack={goBack}>
        <EmptyState />
      </TitledPage>
    );
  const title = t(isOwnCode(info.qr_code_type) ? 'online_store_mp' : 'platform_online_store');
  return (
    <TitledPage title={title} onBack={goBack}>
      {failed ? (
        <ErrorState onRetry={() => setFailed(false)} />
      ) : (
        <ScrollView contentContainerStyle={styles.page}>
          <Image
            aria-label={title}
            source={{ uri: info.qr_code_url }}
            resizeMode="contain"
            onError={() => setFailed(true)}
            style={styles.code}
          />
          <Text size="md" color="dark" fontWeight="700" textAlign="center" style={styles.table}>
            {table}
          </Text>
        </ScrollView>
      )}
      <BottomBar
        buttons={[
          {
            text: t('download'),
            flex: 1,
            busy,
            onPress: () => void press(true, () => save(info.qr_code_url, `${table} ${title}`.trim())),
          },
        ]}
      />
    </TitledPage>
  );
}
const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: white_color },
  code: { width: scaleSize(248), height: scaleSize(260) },
  table: { paddingHorizontal: scaleSize(20) },
});
