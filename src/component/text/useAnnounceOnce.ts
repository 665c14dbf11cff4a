import { useEffect, useState } from 'react';
import { Platform, type TextProps } from 'react-native';

export type LiveRegion = Pick<TextProps, 'aria-live' | 'accessibilityLiveRegion'>;

/** Props of a text. `isLive`: screen readers announce its changes automatically. */
export const liveRegion = (isLive: boolean): LiveRegion =>
  Platform.OS === 'web'
    ? { 'aria-live': isLive ? 'polite' : 'off' }
    : { accessibilityLiveRegion: isLive ? 'polite' : 'none' };

/** Screen readers notice a change within this time, in milliseconds. */
const announceTime = 500;

/**
 * For text with live figures. It is announced when `about` changes, for example when the user types. After that it is only read
 * when focused. Without `about`, nothing is announced.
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
