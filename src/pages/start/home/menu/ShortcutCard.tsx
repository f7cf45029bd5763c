import { Card } from '@/components';
import { useAppNavigation } from '@/core/navigation';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { EditButton } from '../EditButton';
import type { Menu } from './menu';
import { type ShortcutKind, shownShortcuts } from './shortcuts';
import { Tiles } from './Tiles';
import { useOpenEntry } from './useOpenEntry';

const kinds = {
  applications: { title: 'common_function', editor: 'editApplications' },
  forms: { title: 'common_forms', editor: 'editCommonForms' },
} as const;

export function useShortcuts(kind: ShortcutKind, menu: Menu) {
  const rows = useAppInfo(({ system }) => (kind === 'forms' ? system.commonFormsArr : system.commonApplicationsArr));
  return shownShortcuts(menu, kind, rows);
}
export function ShortcutCard({ kind, menu }: { kind: ShortcutKind; menu: Menu }) {
  const { navigate } = useAppNavigation();
  const open = useOpenEntry();
  const entries = useShortcuts(kind, menu);
  const title = t(kinds[kind].title);
  return (
    <Card cardFlex={false} title={title} extra={<EditButton of={title} onPress={() => navigate(kinds[kind].editor)} />}>
      {entries.length ? (
        <Tiles entries={entries} onPress={open} wide={kind === 'forms'} />
      ) : (
        <Text size="xs" color="light_gray">
          {t('set_more_function_tip')}
        </Text>
      )}
    </Card>
  );
}
