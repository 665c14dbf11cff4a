import { type StyleProp, View, type ViewStyle } from 'react-native';
import { LoadingRing } from './LoadingRing';

interface Props {
  size?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A small loading mark, beside a label or at the end of a list. */
export const LottieLoadingView = ({ size, color, style }: Props) => (
  <View style={[{ alignSelf: 'center' }, style]}>
    <LoadingRing size={size || 24} color={color} />
  </View>
);
