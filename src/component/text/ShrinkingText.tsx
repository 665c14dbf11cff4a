import { Text, type TextProps } from 'react-native';

/** A number or single word that stays on one line and shrinks if the space is too narrow. */
export const ShrinkingText = ({ style, ...props }: TextProps) => (
  <Text
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={0.5}
    {...props}
    style={[shrinkable, style]}
  />
);

const shrinkable = { flexShrink: 1 } as const;
