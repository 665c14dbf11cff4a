import { type StyleProp, View, type ViewStyle } from 'react-native';
import { IconCoinMarket } from './IconCoinMarket';

interface Props {
  base?: string;
  quote?: string;
  imageSize?: number;
  /** Shows only the base coin. */
  hiddenQuote?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Icons of two coins: a large one, and a small one in its corner. */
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
