import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { GoodsList } from '@/components/documents/goods/GoodsList';
import { type Inner, useLineEditor } from '@/components/documents/page/WithDocument';
import { Loaded } from '@/components/Loaded';
import { success } from '@/core/server/http';
import { t } from '@/core/texts';
import { useUser } from '@/core/rights/user';
import { Text } from '@/kit';
import { background_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import { type PurchaseLine, type PurchaseOrder, purchaseOrderTemplateList, type PurchaseTemplate } from './api';
import { getPurchaseProductList } from './lines';

/** The store's purchase templates, and the goods of the chosen one. */
export function TemplateProduct({ kind, open }: Inner<PurchaseOrder, PurchaseLine>) {
  const { location_id } = open.get().values;
  return (
    <Loaded
      none={[]}
      id={location_id}
      load={() => purchaseOrderTemplateList({ offset: 0, limit: 1000, sort_order: 'TEMPLATE_NO_DESC', location_id })}
    >
      {(templates) => <Templates kind={kind} open={open} templates={templates} />}
    </Loaded>
  );
}
function Templates({ kind, open, templates }: Inner<PurchaseOrder, PurchaseLine> & { templates: PurchaseTemplate[] }) {
  const user = useUser();
  const [chosen, setChosen] = useState(templates[0]);
  const openLine = useLineEditor({ kind, open });
  if (!chosen)
    return (
      <View style={look.none}>
        <Text size="xs" color="grey">
          {t('no_purchase_templates')}
        </Text>
      </View>
    );
  const ids = chosen.purchase_template_detail_id_list ?? [];
  return (
    <View style={look.page}>
      <ScrollView style={look.column}>
        {templates.map((template) => {
          const on = template === chosen;
          return (
            <Pressable
              key={template.id}
              role="tab"
              aria-selected={on}
              style={[look.template, on && { backgroundColor: '#fff' }]}
              onPress={() => setChosen(template)}
            >
              <Text numberOfLines={2} size="xs" color={on ? 'primary' : 'dark'} fontWeight={on ? '500' : undefined}>
                {template.name}
              </Text>
            </Pressable>
          );
        })}
      </ScrollView>
      <View style={{ flex: 1 }}>
        <GoodsList
          kind={kind}
          open={open}
          query={chosen.id}
          // Without ids the question would be for all goods.
          load={async (page) =>
            ids.length
              ? getPurchaseProductList({ ...page, id_list: ids }, open.get().values, user)
              : success({ data: [] })
          }
          onOpen={openLine}
        />
      </View>
    </View>
  );
}
const look = StyleSheet.create({
  page: { flex: 1, flexDirection: 'row', backgroundColor: '#fff' },
  column: { width: scaleSize(88), flexGrow: 0, backgroundColor: background_color },
  template: { minHeight: scaleSize(48), paddingHorizontal: scaleSize(13), justifyContent: 'center' },
  none: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#fff' },
});
