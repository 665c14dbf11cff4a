import { createContext, type ReactNode, use } from 'react';
import { Pressable, type StyleProp, Text, type TextProps, type ViewStyle } from 'react-native';
import { useGuardedPress } from './guardedPress';
import { TouchableOpacity } from './TouchableOpacity';

const CardPress = createContext<(() => void) | undefined>(undefined);

interface Props {
  onPress: () => void;
  /** Must include a `LinkCardName`. May contain other links. */
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * A card that is a link itself and contains other links. As links can't be nested, keyboards and screen readers use its
 * `LinkCardName`.
 */
export const LinkCard = ({ onPress, children, style }: Props) => {
  // Only for the card: the link in `LinkCardName` has its own guard.
  const guardedPress = useGuardedPress(onPress);
  return (
    <CardPress value={onPress}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={guardedPress.onPress}
        style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
      >
        {children}
      </Pressable>
    </CardPress>
  );
};

/** Title and accessible link of a `LinkCard`. Plain text elsewhere. */
export const LinkCardName = (text: TextProps) => {
  const open = use(CardPress);
  const name = <Text {...text} />;
  if (!open) return name;
  return (
    <TouchableOpacity role="link" onPress={open} style={{ flexShrink: 1, alignSelf: 'flex-start' }}>
      {name}
    </TouchableOpacity>
  );
};
