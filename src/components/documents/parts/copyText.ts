import { setStringAsync } from 'expo-clipboard';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';

export async function copyText(text: string): Promise<void> {
  await setStringAsync(text);
  Toast.success(t('copy_success'), 1);
}
