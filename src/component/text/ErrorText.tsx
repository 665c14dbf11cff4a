import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo, Platform, Text, type TextProps } from 'react-native';
import { type LiveRegion, liveRegion, useAnnounceOnce } from './useAnnounceOnce';

/**
 * Announces a new text on iPhones, whose screen reader ignores texts that appear by themselves. Elsewhere, `errorAnnouncement` does
 * this. Pass `about` if the text contains a live figure, such as a price: the text is then announced again only if `about` changes.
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
  /** Identifies the error if its text contains a live figure: see `useAnnouncement`. */
  about?: string;
}

/** An error message that is also announced by screen readers. */
export const ErrorText = ({ children, isError = true, about, ...text }: Props) => {
  // Android and browsers would read the text again on each change of the live figure. `useAnnounceOnce` prevents that: it lets them
  // announce a new `about`, and then turns the announcements off.
  const liveProps = useAnnounceOnce(about);
  const announcement = about === undefined ? errorAnnouncement : { ...errorAnnouncement, ...liveProps };
  useAnnouncement(isError ? children : undefined, isError ? about : undefined);
  return (
    <Text {...(isError && announcement)} {...text}>
      {children}
    </Text>
  );
};
