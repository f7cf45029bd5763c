import { formatDate, parseDate } from '@/core/dates/values';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { globalStyle } from '@/kit/globalStyle';
import { scaleSize } from '@/kit/units';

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
  <Press onPress={onSelect} hitSlop={{ top: 12, bottom: 12, left: isHitSlop ? 30 : 0 }} style={globalStyle.flex}>
    <Text size="sm" color="dark">
      {dayOf(startDate)}-{dayOf(endDate)}
    </Text>
    <Glyph name="down" size={scaleSize(16)} />
  </Press>
);
