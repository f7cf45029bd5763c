import { StyleSheet } from 'react-native';
import { Press } from './Press';

const look = StyleSheet.create({ veil: { ...StyleSheet.absoluteFill, backgroundColor: '#0F131A80' } });
/** Dims what lies below a dialog or a sheet; a tap on it may close that. */
export const Veil = ({ onPress }: { onPress?: () => void }) => (
  <Press aria-hidden role="none" tabIndex={-1} onPress={onPress} pressed={false} style={look.veil} />
);
