import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { usePress } from '@/components/calls';
import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { useUser } from '@/core/rights/user';
import { t, type TextKey } from '@/core/texts';
import { CodeScan, IdentityCardScan, PhoneScan } from '@/icons/help';
import type { Icon } from '@/icons/icon';
import { Text, Touchable } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import type { Lookup } from './customers';
import { findMember, newMember } from './lookup';

const WAYS: readonly (readonly [way: Lookup['query_type'], label: TextKey, Picture: Icon])[] = [
  ['PHONE', 'mobile_number_recognition', PhoneScan],
  ['SCAN_CODE', 'scan_code_recognition', CodeScan],
  ['ID_CARD_NO', 'identification_card_number_recognition', IdentityCardScan],
];
/** The way to a customer. */
export function MemberManage() {
  const { goBack } = useAppNavigation();
  const { customerSaveEnable } = useUser().rights;
  const [press] = usePress<true>();
  return (
    <TitledPage
      title={t('customer_management')}
      onBack={goBack}
      right={
        customerSaveEnable && (
          <IconButton label={t('create_customer')} icon="plus" onPress={() => void press(true, newMember)} />
        )
      }
    >
      <View style={styles.ways}>
        {WAYS.map(([way, label, Picture]) => (
          <Touchable key={way} onPress={() => void press(true, () => findMember(way))} style={styles.way}>
            <Picture />
            <Text size="xs" color="dark" textAlign="center" top={10}>
              {t(label)}
            </Text>
          </Touchable>
        ))}
      </View>
    </TitledPage>
  );
}
const styles = StyleSheet.create({
  ways: {
    flexDirection: 'row',
    margin: scaleSize(10),
    paddingVertical: scaleSize(10),
    borderRadius: scaleSize(10),
    backgroundColor: white_color,
  },
  way: { flex: 1, alignItems: 'center', paddingVertical: scaleSize(12), paddingHorizontal: 4 },
});
