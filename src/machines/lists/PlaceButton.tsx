import { StyleSheet } from 'react-native';
import { ToolbarChoice } from '@/components/page/Toolbar';
import { t, type TextKey } from '@/core/texts';
import { scaleSize } from '@/kit/units';

interface Props {
  label?: TextKey;
  name: string;
  /** There is no search next to it, so long names are shown in full. */
  hasRoom: boolean;
  onPress: () => void;
}
/** The store, or what else the records belong to, above a list. A press chooses another one. */
export const PlaceButton = ({ label = 'location', name, hasRoom, onPress }: Props) => (
  <ToolbarChoice label={t(label)} chosen={name} onPress={onPress} style={!hasRoom && styles.small} />
);
const styles = StyleSheet.create({
  small: {
    maxWidth: scaleSize(120),
    zIndex: 1, // the search becomes the first view for Android, so a scanner types into it: see HeaderBar
  },
});
