import { type StyleProp, View, type ViewStyle } from 'react-native';
import { IconCoinMarket } from './IconCoinMarket';

interface Props {
  base?: string;
  quote?: string;
  imageSize?: number;
  /** Shows the base coin alone. */
  hiddenQuote?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The two coins of a product that may pay out either: one large, the other small at its corner. */
export const DualProductCoinIcon = ({ base, quote, imageSize = 28, hiddenQuote = false, style }: Props) => (
  <View style={[{ width: imageSize, height: imageSize }, style]}>
    {base && <IconCoinMarket target={base} size={imageSize} />}
    {quote && !hiddenQuote && (
      <IconCoinMarket
        target={quote}
        size={imageSize / 2}
        style={{ position: 'absolute', end: 0, bottom: 0 }}
      />
    )}
  </View>
);
