import { Path, Svg } from 'react-native-svg';
import { View } from 'react-native';
import { toQR } from 'toqr';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  text: string;
  name: string;
}

/** A text as a picture that phones scan: dark on white in both themes, as scanners want it. */
export const QrPicture = ({ text, name }: Props) => {
  const style = useStyle(styles);
  const cells = toQR(text);
  const side = Math.sqrt(cells.length);
  const dark = Array.from(cells, (isDark, index) =>
    isDark ? `M${index % side} ${Math.floor(index / side)}h1v1h-1z` : '',
  ).join('');
  return (
    <View role="img" aria-label={name} style={style.frame}>
      <Svg width={160} height={160} viewBox={`0 0 ${side} ${side}`}>
        <Path d={dark} fill="#000000" />
      </Svg>
    </View>
  );
};

const styles = createStyles(() => ({
  frame: { alignSelf: 'center', padding: 16, borderRadius: 12, backgroundColor: '#FFFFFF' },
}));
