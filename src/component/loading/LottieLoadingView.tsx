import { type StyleProp, View, type ViewStyle } from 'react-native';
import { LoadingRing } from './LoadingRing';

interface Props {
  size?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A small loading indicator, for labels and list ends. */
export const LottieLoadingView = ({ size, color, style }: Props) => (
  <View style={[{ alignSelf: 'center' }, style]}>
    <LoadingRing size={size || 24} color={color} />
  </View>
);
