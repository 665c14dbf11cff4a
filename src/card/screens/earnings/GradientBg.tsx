import { memo, type ReactNode, useId } from 'react';
import { View, type ViewProps } from 'react-native';
import { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { FullDrawing } from '@/component/drawing/FullDrawing';

interface Props extends ViewProps {
  /** Set for VIP cards: shows a dark gradient from the upper right to the lower left. Other cards have no background. */
  linear?: boolean;
  children?: ReactNode;
}

/** Container for the earnings of a card. */
export const GradientBg = memo(({ linear = false, children, ...view }: Props) => {
  const id = useId();
  return (
    <View {...view}>
      {linear && (
        <FullDrawing>
          <Defs>
            <LinearGradient id={id} x1="0.95" y1="0.05" x2="0.05" y2="0.95">
              <Stop offset="0" stopColor="#110E0C" />
              <Stop offset="1" stopColor="#342C25" />
            </LinearGradient>
          </Defs>
          <Rect width="100%" height="100%" fill={`url(#${id})`} />
        </FullDrawing>
      )}
      {children}
    </View>
  );
});
GradientBg.displayName = 'GradientBg';
