import { Pressable, Text } from 'react-native';
import { useAppNavigation } from '@/core/navigation';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { color, style } from '@/kit/parts';
import { EditMark } from './marks';
import { Card } from './Card';
import type { Menu } from './menu';
import { type ShortcutKind, shownOf } from './shortcuts';
import { Tiles } from './Tiles';
import { useOpenEntry } from './useOpenEntry';

const kinds = {
  applications: {
    title: 'common_function',
    editor: 'editApplications',
  },
  forms: { title: 'common_forms', editor: 'editCommonForms' },
} as const;

export function useShortcuts(kind: ShortcutKind, menu: Menu) {
  const rows = useAppInfo(({ system }) => (kind === 'forms' ? system.commonFormsArr : system.commonApplicationsArr));
  return shownOf(menu, kind, rows);
}
export function ShortcutCard({ kind, menu }: { kind: ShortcutKind; menu: Menu }) {
  const { navigate } = useAppNavigation();
  const open = useOpenEntry();
  const entries = useShortcuts(kind, menu);
  const { title, editor } = kinds[kind];
  return (
    <Card
      title={t(title)}
      right={
        <Pressable role="button" aria-label={`${t('edit')} ${t(title)}`} hitSlop={13} onPress={() => navigate(editor)}>
          <EditMark colour={color.tip} />
        </Pressable>
      }
    >
      {entries.length ? (
        <Tiles entries={entries} onPress={open} wide={kind === 'forms'} />
      ) : (
        <Text style={style.small}>{t('set_more_function_tip')}</Text>
      )}
    </Card>
  );
}
