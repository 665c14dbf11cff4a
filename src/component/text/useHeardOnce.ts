import { useEffect, useState } from 'react';
import { Platform, type TextProps } from 'react-native';

export type LiveRegion = Pick<TextProps, 'aria-live' | 'accessibilityLiveRegion'>;

/** Whether screen readers tell by themselves what a text says now. */
export const liveRegion = (isLive: boolean): LiveRegion =>
  Platform.OS === 'web'
    ? { 'aria-live': isLive ? 'polite' : 'off' }
    : { accessibilityLiveRegion: isLive ? 'polite' : 'none' };

/** Screen readers take up a change within this time. */
const hearing = 500;

/**
 * For a text with live figures: it is read aloud when `about` changes, such as what was typed, and from then on only to
 * those who go there. Without an `about`, there is nothing to tell yet.
 */
export const useHeardOnce = (about: string | undefined): LiveRegion => {
  const [heard, setHeard] = useState<string>();
  useEffect(() => {
    if (about === heard) return;
    const timer = setTimeout(() => setHeard(about), hearing);
    return () => clearTimeout(timer);
  }, [about, heard]);
  return liveRegion(about !== undefined && about !== heard);
};
