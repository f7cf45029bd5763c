import { formatDate, parseDate } from '@/core/dates/dates';
import { Icon, Text, Touchable } from '@/kit';
import { scaleSize } from '@/kit/units';
import { globalStyle } from '@/kit/unused';

interface Props {
  startDate?: string | Date | null;
  endDate?: string | Date | null;
  onSelect?: () => void;
  /** The touch area reaches further to the left. */
  isHitSlop?: boolean;
}
const dayOf = (day: Props['startDate']): string => {
  const date = day instanceof Date ? day : parseDate(day);
  return date ? formatDate(date, 'YYYY/MM/DD') : '';
};
/** A period in one line; a touch asks for another one. */
export const SelectDateRangePicker = ({ startDate, endDate, onSelect, isHitSlop = false }: Props) => (
  <Touchable onPress={onSelect} hitSlop={{ top: 12, bottom: 12, left: isHitSlop ? 30 : 0 }} style={globalStyle.flex}>
    <Text size="sm" color="dark">
      {dayOf(startDate)}-{dayOf(endDate)}
    </Text>
    <Icon name="down" size={scaleSize(16)} />
  </Touchable>
);
