/*
 * Layers two rings of equal size: a faint full circle that stays still, and a turning one with
 * only its top border coloured.
 */
import { View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { RotatingView } from './RotatingView';

/** The app's loading indicator. */
export const LoadingRing = ({ size, color, style }: { size: number; color?: string; style?: ViewStyle }) => {
  const { secondarySub } = useTheme();
  const ringColor = color ?? secondarySub;
  // The border is a tenth of the size but at least 1.5: size 24 gives 2.4, size 10 gives 1.5.
  const ring = {
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: Math.max(1.5, size / 10),
  };
  return (
    <View style={[{ width: size, height: size }, style]}>
      <View style={[ring, { position: 'absolute', borderColor: ringColor, opacity: 0.2 }]} />
      <RotatingView
        turnTime={900}
        style={{ ...ring, borderColor: 'transparent', borderTopColor: ringColor }}
      />
    </View>
  );
};
