import { useEffect } from 'react';
import { AccessibilityInfo, Platform } from 'react-native';

/**
 * A phone's screen reader says what has opened above the page. By itself it would stay where it was: only browsers read
 * what appears with "aria-live" or takes the focus.
 */
export const useAnnouncement = (text: unknown): void =>
  useEffect(() => {
    if (Platform.OS === 'web' || typeof text !== 'string' || !text) return;
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true }); // after the name of the pressed button
  }, [text]);
