/*
 * Draws the logo very faintly, centered horizontally at a given height, and lets touches pass
 * through.
 */
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { BrandMark } from './BrandMark';
import { useBrandSize } from './brandSize';

interface Props {
  styleTop: DimensionValue;
  visible: boolean;
  /** Of the price axis, in device pixels. */
  yAxisWidthPixels?: number;
}

/** The brand behind the candles. */
export const WatermarkView = ({ styleTop, visible, yAxisWidthPixels = 0 }: Props) => {
  // Runs before `visible` is checked, as hooks can't be conditional. When hidden, the component
  // returns `false`, which React renders as nothing.
  const size = useBrandSize(yAxisWidthPixels);
  return (
    visible && (
      <View style={[styles.place, { top: styleTop }]} pointerEvents="none">
        <BrandMark {...size} strength={0.04} />
      </View>
    )
  );
};

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
});
