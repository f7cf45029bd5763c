import type { ReactElement } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { GoodsPicture } from '@/components/blocks/GoodsPicture';
import type { Opened } from '@/components/kind';
import { useOpen } from '@/components/record';
import { Text } from '@/kit';
import { Press } from '@/kit/base/Press';
import { background_color, primary_color, white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import type { StoreProduct } from './detail';

interface Props {
  form: Opened<StoreProduct>;
  head: ReactElement;
}
/** The product, and its variants beside what is written of the one in sight. */
export function VariantRail({ form, head }: Props) {
  const { ids, variants, name, picture } = useOpen(form, ({ opened }) => opened);
  const shown = useOpen(form, ({ values }) => values.shown);
  return (
    <View style={look.page}>
      {ids.length > 1 && (
        <ScrollView style={look.rail}>
          {ids.map((id) => {
            const on = id === shown;
            return (
              <Press
                key={id}
                role="tab"
                aria-selected={on}
                onPress={() => form.fill((now) => ({ ...now, shown: id }))}
                style={[look.variant, on && { backgroundColor: white_color }]}
              >
                {on && <View style={look.mark} />}
                <Text size="xs" color={on ? 'primary' : 'dark'} fontWeight={on ? '500' : undefined} numberOfLines={2}>
                  {variants[id]?.name}
                </Text>
              </Press>
            );
          })}
        </ScrollView>
      )}
      <ScrollView keyboardShouldPersistTaps="handled" style={{ flex: 1 }} contentContainerStyle={look.cards}>
        <View style={look.product}>
          <GoodsPicture image={{ src: picture }} size={48} />
          <Text size="sm" color="dark" fontWeight="500" style={{ flex: 1 }}>
            {name}
          </Text>
        </View>
        {head}
      </ScrollView>
    </View>
  );
}
const look = StyleSheet.create({
  page: { flex: 1, flexDirection: 'row' },
  rail: { width: scaleSize(88), flexGrow: 0, backgroundColor: background_color },
  variant: { minHeight: scaleSize(50), paddingHorizontal: scaleSize(12), justifyContent: 'center' },
  mark: { position: 'absolute', left: 0, top: '30%', width: 3, height: '40%', backgroundColor: primary_color },
  cards: { padding: scaleSize(10) },
  product: { flexDirection: 'row', alignItems: 'center', gap: scaleSize(10), paddingBottom: scaleSize(10) },
});
