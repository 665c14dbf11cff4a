import { Text, View } from 'react-native';
import Svg, { Circle, Line, Path, Text as Label } from 'react-native-svg';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

const [width, height] = [327, 132];
/** Vertical position of an index between 0 and 100. */
const yOf = (index: number) => height - 12 - (index / 100) * (height - 24);
const linePoints = [
  [36, 62],
  [70, 78],
  [104, 58],
  [140, 40],
  [170, 22],
  [196, 30],
  [232, 52],
  [270, 46],
  [315, 66],
] as const;

/** Explains the RSI signal, which waits until the price has fallen quickly. */
export const RSISignalIconography = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, action, secondary } = useTheme();
  const path = linePoints.map(([x, index], i) => `${i ? 'L' : 'M'}${x} ${yOf(index)}`).join(' ');
  return (
    <View style={style.box}>
      <Text style={style.text}>{st('rsi_iconography_desc')}</Text>
      <Svg viewBox={`0 0 ${width} ${height}`} style={style.picture}>
        {[70, 30].map((index) => (
          <Line
            key={index}
            x1={36}
            x2={width}
            y1={yOf(index)}
            y2={yOf(index)}
            stroke={secondary}
            strokeWidth={0.5}
            strokeDasharray="4 4"
          />
        ))}
        {[70, 30].map((index) => (
          <Label key={index} x={4} y={yOf(index) + 4} fontSize={12} fontFamily="sans-serif" fill={secondary}>
            {index}
          </Label>
        ))}
        <Path d={path} stroke={accent} strokeWidth={2} strokeLinejoin="round" fill="none" />
        <Circle cx={157} cy={yOf(30)} r={6} fill={action} />
      </Svg>
    </View>
  );
};

const styles = createStyles((t) => ({
  box: { gap: 8, padding: 12, borderRadius: corner.card, backgroundColor: t.fill },
  text: { ...font.label, color: t.secondary },
  picture: { width: '100%', aspectRatio: width / height },
}));
