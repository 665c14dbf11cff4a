/*
 * Renders pressable text that can stand inside a sentence, with its own pressed state for the
 * paler look.
 */
import { type ReactNode, useState } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  children: ReactNode;
  style?: StyleProp<TextStyle>;
  onPress: () => void;
}

/** A link within a text: it pales while it is pressed. */
export const LinkText = ({ children, style, onPress }: Props) => {
  const own = useStyle(styles);
  const [isPressed, setPressed] = useState(false);
  return (
    <Text
      role="link"
      suppressHighlighting
      onPress={onPress}
      onPressIn={() => setPressed(true)}
      onPressOut={() => setPressed(false)}
      style={[own.link, style, isPressed && { opacity: 0.5 }]}
    >
      {children}
    </Text>
  );
};

/**
 * Only the default colour: the caller's `style` comes later in the array and can replace it, while
 * the pressed opacity comes last and wins over both.
 */
const styles = createStyles((t) => ({ link: { color: t.velkor } }));
