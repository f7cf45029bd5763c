import { Text, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { Button, Page, style } from '@/kit/parts';
import type { ResultRouteParams } from './result';

/** Where an operation ends that went well. */
export function Result({ money, customContent, continueRoute, continueRouteParams }: ResultRouteParams) {
  const { openByName } = useAppNavigation();
  return (
    <Page title={t('operate_success')}>
      <View style={style.middle}>
        <Text style={style.text}>{customContent ?? money}</Text>
        <Button title={t('continue_to_operate')} onPress={() => openByName(continueRoute, continueRouteParams)} />
      </View>
    </Page>
  );
}
