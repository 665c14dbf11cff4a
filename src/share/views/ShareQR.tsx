import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { logoHole, qrCode, qrPath } from '@/component/drawing/qrCode';
import { AppMark } from './AppMark';

/** A link to scan, with the app's logo in it: dark on white in both themes, as scanners want it. */
export const ShareQR = ({ size, qrUrl }: { size: number; qrUrl: string }) => {
  const code = qrCode(qrUrl, logoHole);
  // Scanners find a code by the light around it.
  const edge = size / 16;
  const inner = size - 2 * edge;
  return (
    <View style={[styles.frame, { width: size, height: size }]}>
      <Svg width={inner} height={inner} viewBox={`0 0 ${code.side} ${code.side}`} style={styles.code}>
        <Path d={qrPath(code)} fill="#000000" />
      </Svg>
      <AppMark size={(inner / code.side) * (logoHole - 1)} />
    </View>
  );
};

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', borderRadius: 8, backgroundColor: '#FFFFFF' },
  code: { position: 'absolute' },
});
