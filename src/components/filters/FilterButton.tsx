import { t } from '@/core/texts';
import { IconButton } from '../buttons/IconButton';

/** Opens a filter panel, and tells how much is set in it. */
export const FilterButton = ({ set, onPress }: { set: number; onPress: () => void }) => (
  <IconButton
    label={set ? t('filter_chosen', { count: set }) : t('filter')}
    icon="filter"
    on={set > 0}
    onPress={onPress}
  />
);
