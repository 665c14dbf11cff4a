import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { logoCells, qrCode, qrPath } from '@/component/drawing/qrCode';
import { AppMark } from './AppMark';

/** QR code with the app's logo. Dark on white in both themes, as scanners expect. */
export const ShareQR = ({ size, qrUrl }: { size: number; qrUrl: string }) => {
  const code = qrCode(qrUrl, logoCells);
  // Scanners need a light margin around the code.
  const margin = size / 16;
  const inner = size - 2 * margin;
  return (
    <View style={[styles.frame, { width: size, height: size }]}>
      <Svg width={inner} height={inner} viewBox={`0 0 ${code.side} ${code.side}`} style={styles.code}>
        <Path d={qrPath(code)} fill="#000000" />
      </Svg>
      <AppMark
        // Half a cell remains free on each side.
        size={(inner / code.side) * (logoCells - 1)}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', borderRadius: 8, backgroundColor: '#FFFFFF' },
  code: { position: 'absolute' },
});
