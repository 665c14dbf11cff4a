import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { unquoteName } from '@/onchain/records/tokenNameFields';

interface Props {
  /** A token's `symbol` or `name`. */
  children: string;
  style?: StyleProp<TextStyle>;
  maxFontSizeMultiplier?: number;
}

/**
 * A token's name on one line. Names that could be read as a message arrive in quotation marks. If such a name is truncated, it
 * keeps its closing one.
 */
export const TokenText = ({ children, style, maxFontSizeMultiplier }: Props) => {
  if (unquoteName(children) === undefined)
    return (
      <Text numberOfLines={1} maxFontSizeMultiplier={maxFontSizeMultiplier} style={style}>
        {children || '--'}
      </Text>
    );
  return (
    // Makes screen readers read both texts as one.
    <View role="img" aria-label={children} style={{ flexShrink: 1, flexDirection: 'row' }}>
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={maxFontSizeMultiplier}
        style={[style, { flexShrink: 1 }]}
      >
        {children.slice(0, -1)}
      </Text>
      <Text maxFontSizeMultiplier={maxFontSizeMultiplier} style={[style, { flexShrink: 0 }]}>
        ”
      </Text>
    </View>
  );
};
