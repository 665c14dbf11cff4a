/*
 * Draws a text as one SVG path of dark cells. The view box counts in cells, so a code of 25 cells
 * per row fills the same 160 units as a larger one, at 6.4 each.
 */
import { View } from 'react-native';
import { Path, Svg } from 'react-native-svg';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { qrCode, qrPath } from './qrCode';

interface Props {
  text: string;
  /** Accessible name. */
  name: string;
}

/** A QR code. Always dark on white, as scanners require. */
export const QrPicture = ({ text, name }: Props) => {
  const style = useStyle(styles);
  const code = qrCode(text);
  return (
    <View role="img" aria-label={name} style={style.frame}>
      <Svg width={160} height={160} viewBox={`0 0 ${code.side} ${code.side}`}>
        <Path d={qrPath(code)} fill="#000000" />
      </Svg>
    </View>
  );
};

/**
 * The path reaches the edge of the SVG, so this padding alone provides the light margin that
 * scanners need.
 */
const styles = createStyles(() => ({
  frame: { alignSelf: 'center', padding: 16, borderRadius: corner.card, backgroundColor: '#FFFFFF' },
}));
