import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo, Platform, Text, type TextProps } from 'react-native';
import { type LiveRegion, liveRegion, useHeardOnce } from './useHeardOnce';

/**
 * An iPhone's screen reader hears of nothing that appears by itself: there, a new text is told. Where it has live figures,
 * it is new when `about` changes.
 */
export const useAnnounced = (text: string | undefined, about = text) => {
  const announce = useEffectEvent((_about: string | undefined) => {
    if (text && Platform.OS === 'ios')
      AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  });
  useEffect(() => announce(about), [about]);
};

/** For texts that say what is wrong: they are read aloud once what is being read, such as a typed digit, has ended. */
export const spokenError: Pick<TextProps, 'role'> & LiveRegion = { role: 'alert', ...liveRegion(true) };

interface Props extends Omit<TextProps, 'role' | 'children'> {
  children: string | undefined;
  /** False while the same place holds an ordinary text. */
  isWrong?: boolean;
  /** What is wrong, where the text also tells a live price: it is read aloud when this changes, not at each price. */
  about?: string;
}

/** Says what is wrong, also to those who can't see it. */
export const ErrorText = ({ children, isWrong = true, about, ...text }: Props) => {
  const heardOnce = useHeardOnce(about);
  useAnnounced(isWrong ? children : undefined, isWrong ? about : undefined);
  return (
    <Text {...(isWrong && { ...spokenError, ...(about !== undefined && heardOnce) })} {...text}>
      {children}
    </Text>
  );
};
