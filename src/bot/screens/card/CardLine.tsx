import Svg, { Path } from 'react-native-svg';
import { LeftToRight } from '@/component/layout/LeftToRight';

/** Size of the drawing, and the margin above and below its line. */
export const lineHeight = 28;
const [width, edge] = [100, 2];
/** Line for new bots, which only have a current value. */
const flatLine = `M0 ${lineHeight / 2}H${width}`;

interface Props {
  points: readonly { time: number; value: number }[];
  color: string;
  /** Keeps 0 within the drawing, for gains and losses. */
  hasZero?: boolean;
}

const pathOf = ({ points, hasZero = false }: Props): string => {
  const values = points.map(({ value }) => value);
  const shownValues = hasZero ? [0, ...values] : values;
  const [lowest, highest] = [Math.min(...shownValues), Math.max(...shownValues)];
  const [start, end] = [points[0]?.time ?? 0, points.at(-1)?.time ?? 0];
  const coordinates = points.map(({ time, value }) => {
    const x = ((time - start) / (end - start)) * width;
    const y = edge + ((highest - value) / (highest - lowest || 1)) * (lineHeight - 2 * edge);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  });
  return `M${coordinates.join('L')}`;
};

/** Small line chart on a card. */
export const CardLine = (props: Props) => (
  <LeftToRight>
    <Svg width="100%" height={lineHeight} viewBox={`0 0 ${width} ${lineHeight}`} preserveAspectRatio="none">
      <Path
        d={props.points.length > 1 ? pathOf(props) : flatLine}
        fill="none"
        stroke={props.color}
        strokeWidth={1.5}
        vectorEffect="non-scaling-stroke"
      />
    </Svg>
  </LeftToRight>
);
