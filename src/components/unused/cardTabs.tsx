import type { TextStyle } from 'react-native';
import { Text } from '@/kit';
import { background_color, white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import type { TabOption } from '../tabs';
import { TabList } from '../tabs/TabList';

interface TabsProps {
  tabs: readonly TabOption[];
  selected?: string;
  onChange: (value: string) => void;
  selectFontweight?: TextStyle['fontWeight'];
}
/** The head of a card that has two sides. */
export const Tabs = ({ tabs, selected, onChange, selectFontweight = 'bold' }: TabsProps) => (
  <TabList
    options={tabs}
    id={({ value }) => value}
    selected={selected}
    onPress={(value) => onChange(value)}
    cell={{ width: '50%', height: scaleSize(50), backgroundColor: background_color }}
    chosen={{ backgroundColor: white_color }}
    draw={({ label }, on) => (
      <Text
        size={on ? 'md' : 'xs'}
        color={on ? 'primary' : 'deep_gray'}
        fontWeight={on ? selectFontweight : 'normal'}
        numberOfLines={1}
      >
        {label}
      </Text>
    )}
  />
);
