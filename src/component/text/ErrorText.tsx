import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo, Platform, Text, type TextProps } from 'react-native';
import { type LiveRegion, liveRegion, useAnnounceOnce } from './useAnnounceOnce';

/**
 * VoiceOver doesn't announce text that appears by itself, so a new text is announced here. If the text contains live figures, it
 * is only announced again when `about` changes.
 */
export const useAnnouncement = (text: string | undefined, about = text) => {
  // `_about` is unused: it only makes `about` a dependency of the effect.
  const announce = useEffectEvent((_about: string | undefined) => {
    if (text && Platform.OS === 'ios')
      AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  });
  useEffect(() => announce(about), [about]);
};

/** For error messages. Screen readers announce them after what they are currently reading, such as a typed digit. */
export const errorAnnouncement: Pick<TextProps, 'role'> & LiveRegion = { role: 'alert', ...liveRegion(true) };

interface Props extends Omit<TextProps, 'role' | 'children'> {
  children: string | undefined;
  /** False while the same element shows a normal text. */
  isError?: boolean;
  /**
   * Identifies the error if the text also contains a live price. The text is announced when this changes, not on every price
   * update.
   */
  about?: string;
}

/** An error message that is also announced by screen readers. */
export const ErrorText = ({ children, isError = true, about, ...text }: Props) => {
  // Android and browsers read each change of a live region, so it is turned off once `about` has been announced.
  const liveProps = useAnnounceOnce(about);
  const announcement = about === undefined ? errorAnnouncement : { ...errorAnnouncement, ...liveProps };
  useAnnouncement(isError ? children : undefined, isError ? about : undefined);
  return (
    <Text {...(isError && announcement)} {...text}>
      {children}
    </Text>
  );
};
