import { type DimensionValue, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { isVelkor } from '@/network/edition/edition';
import { useBrandSize } from './brandSize';

/** One path per letter, in a field of 36 × 48. A name can't have the same letter twice, as letters are also the keys. */
const letters: Record<string, string> = {
  A: 'M3 44 18 5 33 44M9 31H27',
  D: 'M6 5V43H14A19 19 0 0 0 14 5Z',
  E: 'M32 5H6V43H32M6 24H28',
  K: 'M6 4V44M32 4 9 25M16 19 33 44',
  L: 'M6 4V43H31',
  N: 'M6 44V5L31 43V4',
  O: 'M18 5A15 19 0 1 0 18.1 5Z',
  R: 'M6 44V5H20A10.500 10.500 0 0 1 20 26H6M19 26 32 44',
  U: 'M6 4V30A12.500 13 0 0 0 31 30V4',
  V: 'M3 4 18 43 33 4',
};
/** Distance between the starts of two letters. */
const letterDistance = 42.6;
/** Fits six letters. Shorter names are centered. */
const fieldWidth = 249;

interface Props {
  width: number;
  height: number;
  /** Opacity from 0 to 1. */
  strength: number;
}

/** Logo of the app's edition, drawn in the text colour of the theme. */
export const BrandMark = ({ width, height, strength }: Props) => {
  const { accent: color } = useTheme();
  const name = [...(isVelkor() ? 'VELKOR' : 'DUNRA')];
  const start = (fieldWidth - (name.length - 1) * letterDistance - 36) / 2;
  return (
    <Svg width={width} height={height} viewBox={`0 0 ${fieldWidth} 48`} opacity={strength} aria-hidden>
      {name.map((letter, index) => (
        <Path
          key={letter}
          d={letters[letter]}
          transform={`translate(${start + index * letterDistance} 0)`}
          fill="none"
          stroke={color}
          strokeWidth={7}
          strokeLinejoin="round"
        />
      ))}
    </Svg>
  );
};

interface WatermarkViewProps {
  styleTop: DimensionValue;
  visible: boolean;
  /** Width of the price axis in device pixels. */
  yAxisWidthPixels?: number;
}

/** Logo behind the candles. */
export const WatermarkView = ({ styleTop, visible, yAxisWidthPixels = 0 }: WatermarkViewProps) => {
  const size = useBrandSize(yAxisWidthPixels);
  return (
    visible && (
      <View style={[styles.index, { top: styleTop }]} pointerEvents="none">
        <BrandMark {...size} strength={0.04} />
      </View>
    )
  );
};

const styles = StyleSheet.create({
  index: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
});
