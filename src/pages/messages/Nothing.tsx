import { StyleSheet, View } from 'react-native';
import { t, type TextKey } from '@/core/texts';
import { Button, Text } from '@/kit';
import { scaleSize } from '@/kit/units';

const look = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
  button: { height: scaleSize(40), minWidth: scaleSize(84), borderRadius: scaleSize(5) },
});
/** A page without notices; with "again" it could not be read. */
export const Nothing = ({ text, again }: { text: TextKey; again?: () => void }) => (
  <View style={look.middle}>
    <Text size="sm" color="dark" fontWeight="500">
      {t(again ? 'loading_fail' : text)}
    </Text>
    {again && (
      <Button type="primary" size="xs" onPress={again} style={look.button}>
        {t('retry')}
      </Button>
    )}
  </View>
);
