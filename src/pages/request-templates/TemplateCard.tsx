import { memo } from 'react';
import { View } from 'react-native';
import { ActionButton } from '@/components/bars/BottomBar';
import { ReadRow } from '@/components/blocks/ReadRow';
import { cardLook } from '@/components/lists/cardLook';
import type { Ticks } from '@/components/lists/ticks';
import type { RequestTemplate } from '@/core/api/templates';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Mark } from '@/kit/base/Mark';
import { Press } from '@/kit/base/Press';
import { gray_tip_text } from '@/kit/constants';

interface Props {
  template: RequestTemplate;
  ticks?: Ticks<RequestTemplate>;
  onOpen(template: RequestTemplate): void;
  /** The headquarters see to whom their templates went, and change it. */
  onManage?(template: RequestTemplate): void;
}
export const TemplateCard = memo(function TemplateCard({ template, ticks, onOpen, onManage }: Props) {
  const { id, template_name: name, head_down_location_count: count = 0 } = template;
  const on = ticks?.has(id);
  return (
    <View testID="template" style={cardLook.card}>
      <Press
        role={ticks ? 'checkbox' : 'button'}
        aria-checked={on}
        aria-label={name}
        onPress={() => (ticks ? ticks.turn(id, template) : onOpen(template))}
      >
        <View style={cardLook.line}>
          <Text size="sm" color="dark" fontWeight="500" numberOfLines={2} style={{ flex: 1 }}>
            {name}
          </Text>
          {ticks ? <Mark shape="round" checked={on} /> : <Glyph name="right" size={16} color={gray_tip_text} />}
        </View>
        <ReadRow
          row={['scope_of_template', t(template.item_suitable_to === 'ITEM' ? 'chosen_items' : 'chosen_categories')]}
        />
        {onManage ? (
          <ReadRow row={['distributed_locations', t('used_location_count', { locationCount: count })]} />
        ) : (
          <ReadRow
            row={['sources', t(template.create_source === 'HEADER' ? 'made_by_headquarters' : 'made_by_store')]}
          />
        )}
      </Press>
      <View style={cardLook.line}>
        <Text size="xxs" color="light_gray" numberOfLines={1} style={{ flex: 1 }}>
          {[template.updated_at ?? template.created_at, template.updator ?? template.creator].join('  ')}
        </Text>
        {onManage && !ticks && (
          <ActionButton
            kind="second"
            text={t('distribution_manager')}
            onPress={() => onManage(template)}
            style={cardLook.button}
          />
        )}
      </View>
    </View>
  );
});
