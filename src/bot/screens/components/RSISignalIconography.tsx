import { Text, View } from 'react-native';
import Svg, { Circle, Line, Path, Text as Label } from 'react-native-svg';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

const [width, height] = [327, 132];
/** Vertical position of an RSI value, from 0 to 100. */
const yOf = (rsi: number) => height - 12 - (rsi / 100) * (height - 24);
/** Example chart: x position and RSI of each point. The line falls below 30 at x = 157, where the dot is. */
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

/** Explains the RSI signal: it waits until the price has fallen quickly, which is when the RSI drops below 30. */
export const RSISignalIconography = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, action, secondary } = useTheme();
  const path = linePoints.map(([x, rsi], i) => `${i ? 'L' : 'M'}${x} ${yOf(rsi)}`).join(' ');
  return (
    <View style={style.box}>
      <Text style={style.text}>{st('rsi_iconography_desc')}</Text>
      <Svg viewBox={`0 0 ${width} ${height}`} style={style.chart}>
        {[70, 30].map((rsi) => (
          <Line
            key={rsi}
            x1={36}
            x2={width}
            y1={yOf(rsi)}
            y2={yOf(rsi)}
            stroke={secondary}
            strokeWidth={0.5}
            strokeDasharray="4 4"
          />
        ))}
        {[70, 30].map((rsi) => (
          <Label key={rsi} x={4} y={yOf(rsi) + 4} fontSize={12} fontFamily="sans-serif" fill={secondary}>
            {rsi}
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
  chart: { width: '100%', aspectRatio: width / height },
}));
