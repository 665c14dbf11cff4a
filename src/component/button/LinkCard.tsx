import { createContext, type ReactNode, use } from 'react';
import { Pressable, type StyleProp, Text, type TextProps, type ViewStyle } from 'react-native';
import { useGuardedPress } from './guardedPress';
import { TouchableOpacity } from './TouchableOpacity';

const CardPress = createContext<(() => void) | undefined>(undefined);

interface Props {
  onPress: () => void;
  /** One of them is the card's `LinkCardName`. Others may be links that lead elsewhere. */
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * A card that leads on wherever a finger touches it, and holds other links. No link can lie within another one: keyboards
 * and screen readers find the card's own at its name.
 */
export const LinkCard = ({ onPress, children, style }: Props) => {
  const meant = useGuardedPress(onPress);
  return (
    <CardPress value={onPress}>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={meant.onPress}
        style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
      >
        {children}
      </Pressable>
    </CardPress>
  );
};

/** What the card is about. Elsewhere it is a plain text. */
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
