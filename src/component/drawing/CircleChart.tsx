/*
 * Draws a ring of coloured slices with an optional text in its centre. d3 first turns the values
 * into angles, then turns each pair of angles into an SVG path around the origin, which the group
 * moves to the middle of the square.
 */
import { arc, pie, type PieArcDatum } from 'd3-shape';
import { View } from 'react-native';
import Svg, { G, Path } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';
import { VText } from '@/component/text/VText';

interface Slice {
  value: number;
  color: string;
}

interface Props {
  /**
   * The array order is the order around the ring.
   */
  pieData: Slice[];
  /** Diameter. */
  height?: number;
  /**
   * Radius of the hole in pixels. It doesn't follow `height`: the defaults give a ring of 18 / 2 -
   * 7.5 = 1.5 pixels.
   */
  innerRadius?: number;
  /** Shown in the centre. */
  contextText?: string;
  fontSize?: number;
  /** Draws the slices in reverse order. */
  reversal?: boolean;
}

/** A small pie chart. */
export const CircleChart = ({ pieData, height = 18, innerRadius = 7.5, ...props }: Props) => {
  const { contextText, fontSize = 5, reversal = false } = props;
  const { accent } = useTheme();
  // Angles start at the top and grow clockwise. With the values 1 and 3, the first slice covers 0
  // to π/2, or 2π to 3π/2 if reversed, which is the quarter to the left of the top.
  const [start, end] = reversal ? [2 * Math.PI, 0] : [0, 2 * Math.PI];
  // Without `sortValues(null)`, d3 would arrange the slices by descending value.
  const slices = pie<Slice>()
    .value(({ value }) => value)
    .sortValues(null)
    .startAngle(start)
    .endAngle(end)(pieData);
  const path = arc<PieArcDatum<Slice>>()
    .innerRadius(innerRadius)
    .outerRadius(height / 2);
  return (
    <View style={{ width: height, height, alignItems: 'center', justifyContent: 'center' }}>
      <Svg width={height} height={height} style={{ position: 'absolute' }}>
        <G x={height / 2} y={height / 2}>
          {slices.map((slice) => (
            <Path key={slice.index} d={path(slice) ?? ''} fill={slice.data.color} />
          ))}
        </G>
      </Svg>
      {contextText !== undefined && (
        <VText fontWeight="bold" style={{ fontSize, color: accent }}>
          {contextText}
        </VText>
      )}
    </View>
  );
};
