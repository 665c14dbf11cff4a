import { useId } from 'react';
import { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { FullDrawing } from './FullDrawing';

interface Props {
  colors: readonly [from: string, to: string];
  /** End of the gradient, as fractions of width and height from the top left corner. */
  end: readonly [x: number, y: number];
}

/** Fills its container with a gradient. */
export const GradientFill = ({ colors: [from, to], end: [x, y] }: Props) => {
  const id = useId();
  return (
    <FullDrawing>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2={x} y2={y}>
          <Stop offset="0" stopColor={from} />
          <Stop offset="1" stopColor={to} />
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${id})`} />
    </FullDrawing>
  );
};
