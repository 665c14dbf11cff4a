import { View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { TurningView } from './TurningView';

/** The app's sign that something is on its way. */
export const LoadingRing = ({ size, color, style }: { size: number; color?: string; style?: ViewStyle }) => {
  const { secondarySub } = useTheme();
  const ink = color ?? secondarySub;
  const ring = {
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: Math.max(1.5, size / 10),
  };
  return (
    <View style={[{ width: size, height: size }, style]}>
      <View style={[ring, { position: 'absolute', borderColor: ink, opacity: 0.2 }]} />
      <TurningView turnTime={900} style={{ ...ring, borderColor: 'transparent', borderTopColor: ink }} />
    </View>
  );
};
