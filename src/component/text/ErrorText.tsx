import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo, Platform, Text, type TextProps } from 'react-native';
import { type LiveRegion, liveRegion, useAnnounceOnce } from './useAnnounceOnce';

// Screen readers announce new texts, such as errors, in one of two ways:
//
// - On iPhones, `useAnnouncement` announces them, as the screen reader ignores texts that appear by themselves.
// - On Android and in browsers, the screen reader does so itself, for texts with the props `errorAnnouncement`.
//
// A text with a live figure, such as a price, would be announced every second. So it has an `about`, such as the entered amount,
// and is announced only when that changes.

/** For iPhones. Does nothing elsewhere. */
export const useAnnouncement = (text: string | undefined, about = text) => {
  // The linter rejects dependencies that an effect doesn't use, so `about` is passed.
  const announce = useEffectEvent((_about: string | undefined) => {
    if (text && Platform.OS === 'ios')
      AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  });
  useEffect(() => announce(about), [about]);
};

/** For Android and browsers. Screen readers first finish what they are reading, such as a typed digit. */
export const errorAnnouncement: Pick<TextProps, 'role'> & LiveRegion = { role: 'alert', ...liveRegion(true) };

interface Props extends Omit<TextProps, 'role' | 'children'> {
  children: string | undefined;
  /** False while the same element shows a normal text. */
  isError?: boolean;
  /** Pass this if the text contains a live figure: the text is announced only when `about` changes. */
  about?: string;
}

/** An error message that is also announced by screen readers. */
export const ErrorText = ({ children, isError = true, about, ...text }: Props) => {
  // Makes the text a live region for a moment after each change of `about`.
  const liveProps = useAnnounceOnce(about);
  const announcement = about === undefined ? errorAnnouncement : { ...errorAnnouncement, ...liveProps };
  useAnnouncement(isError ? children : undefined, isError ? about : undefined);
  return (
    <Text {...(isError && announcement)} {...text}>
      {children}
    </Text>
  );
};
