import { useEffect } from 'react';
import { AccessibilityInfo, Platform, Text, type TextProps } from 'react-native';

/** An iPhone's screen reader hears of nothing that appears by itself: there, a new text is told. */
export const useAnnounced = (text: string | undefined) =>
  useEffect(() => {
    if (text && Platform.OS === 'ios')
      AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }, [text]);

/** For texts that say what is wrong: they are read aloud once what is being read, such as a typed digit, has ended. */
export const spokenError: Pick<TextProps, 'role' | 'aria-live' | 'accessibilityLiveRegion'> = {
  role: 'alert',
  ...(Platform.OS === 'web' ? { 'aria-live': 'polite' } : { accessibilityLiveRegion: 'polite' }),
};

interface Props extends Omit<TextProps, 'role' | 'children'> {
  children: string | undefined;
  /** False while the same place holds an ordinary text. */
  isWrong?: boolean;
}

/** Says what is wrong, also to those who can't see it. */
export const ErrorText = ({ children, isWrong = true, ...text }: Props) => {
  useAnnounced(isWrong ? children : undefined);
  return (
    <Text {...(isWrong && spokenError)} {...text}>
      {children}
    </Text>
  );
};
