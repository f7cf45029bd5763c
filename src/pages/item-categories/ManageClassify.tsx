import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomBar } from '@/components/bars/BottomBar';
import { IconButton } from '@/components/blocks/IconButton';
import { TitledPage } from '@/components/layout/TitledPage';
import { PagedList } from '@/components/lists/PagedList';
import { usePaged } from '@/components/lists/usePaged';
import type { CategoryBranch } from '@/components/pickers/ChainGoodsLeftTree';
import { type Line, linesOf } from '@/components/pickers/choice';
import { useAppNavigation } from '@/core/navigation';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { background_color, gray_tip_text, list_bottom_border_color, white_color } from '@/kit/constants';
import { DIVIDER_WIDTH, scaleSize } from '@/kit/units';
import { loadTree, turnBranch } from './tree';

const children = (one: CategoryBranch) => one.children;
const keyOf = ({ row }: Line<CategoryBranch>) => row.id;

/** The tree of item categories: each can be changed, and each level sorted. */
export function ManageClassify() {
  const { goBack, navigate } = useAppNavigation();
  const list = usePaged('', 10_000, loadTree);
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set());
  const { rows } = list.state;
  const lines = useMemo(
    () => linesOf(rows, { children, folded: ({ id }) => !open.has(id), parents: 'alone' }),
    [rows, open],
  );
  const draw = useCallback(
    ({ row, level }: Line<CategoryBranch>) => {
      const { id, name, record } = row;
      const inner = row.children.length > 0;
      const button = (label: TextKey, onPress: () => void) => (
        <Press aria-label={`${t(label)} ${name}`} onPress={onPress} style={look.button}>
          <Text size="xs" color="primary">
            {t(label)}
          </Text>
        </Press>
      );
      return (
        <View style={look.row}>
          <Press
            aria-label={name}
            aria-expanded={inner ? open.has(id) : undefined}
            disabled={!inner}
            pressed={look.pressed}
            onPress={() => setOpen((was) => turnBranch(was, row))}
            style={[look.name, { paddingLeft: scaleSize(15) + level * scaleSize(20) }]}
          >
            <View style={look.arrow}>
              {inner && <Glyph name={open.has(id) ? 'down' : 'right'} size={16} color={gray_tip_text} />}
            </View>
            <View style={{ flex: 1 }}>
              <Text size="xs" color="dark" fontWeight={level ? 'normal' : '500'} numberOfLines={1}>
                {name}
              </Text>
              <Text size="xxs" color="light_gray">
                {t('items_in_category', { count: record.item_count ?? 0 })}
              </Text>
            </View>
          </Press>
          {inner && button('sort', () => navigate('sortClassify', { parent: id }))}
          {button('edit', () => navigate('addClassify', { id }))}
        </View>
      );
    },
    [open, navigate],
  );
  return (
    <TitledPage title={t('manage_classify')} onBack={goBack}>
      <View style={{ flex: 1 }}>
        <PagedList list={{ ...list, state: { ...list.state, rows: lines } }} keyOf={keyOf} row={draw} />
      </View>
      <BottomBar
        left={<IconButton label={t('sort')} icon="sort" onPress={() => navigate('sortClassify')} />}
        buttons={[{ text: t('add_classify'), flex: 1, onPress: () => navigate('addClassify') }]}
      />
    </TitledPage>
  );
}
const look = StyleSheet.create({
  row: {
    minHeight: scaleSize(56),
    paddingRight: scaleSize(7),
    flexDirection: 'row',
    alignItems: 'stretch',
    borderBottomWidth: DIVIDER_WIDTH,
    borderColor: list_bottom_border_color,
    backgroundColor: white_color,
  },
  name: { flex: 1, paddingVertical: scaleSize(8), flexDirection: 'row', alignItems: 'center', gap: 6 },
  pressed: { backgroundColor: background_color },
  arrow: { width: 16 },
  button: { minWidth: 44, paddingHorizontal: scaleSize(8), alignItems: 'center', justifyContent: 'center' },
});
