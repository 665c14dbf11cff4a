import { useEffect, useState } from 'react';
import { Platform, type TextProps } from 'react-native';

export type LiveRegion = Pick<TextProps, 'aria-live' | 'accessibilityLiveRegion'>;

/** Props of a text. `isLive`: screen readers announce its changes automatically. */
export const liveRegion = (isLive: boolean): LiveRegion =>
  Platform.OS === 'web'
    ? { 'aria-live': isLive ? 'polite' : 'off' }
    : { accessibilityLiveRegion: isLive ? 'polite' : 'none' };

/** Milliseconds for which a text stays a live region. Screen readers notice its new content within this time. */
const announceTime = 500;

/**
 * For texts with live prices, which would be announced every second. Instead, screen readers announce the text once whenever
 * `about` changes. For example, `about` is the amount that the user has entered, and the text its current value. Without `about`,
 * nothing is announced.
 */
export const useAnnounceOnce = (about: string | undefined): LiveRegion => {
  const [announced, setAnnounced] = useState<string>();
  useEffect(() => {
    if (about === announced) return;
    const timer = setTimeout(() => setAnnounced(about), announceTime);
    return () => clearTimeout(timer);
  }, [about, announced]);
  return liveRegion(about !== undefined && about !== announced);
};
