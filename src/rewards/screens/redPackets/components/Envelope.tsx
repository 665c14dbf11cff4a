import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { packetColors } from './packetColors';

interface Props {
  /** Content of the flap. */
  children: ReactNode;
  /** Overlaps the lower edge of the flap. */
  seal?: ReactNode;
  /** Content below the flap. */
  footer?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Envelope of a red packet. */
export const Envelope = ({ children, seal, footer, style }: Props) => (
  <View style={[styles.paper, style]}>
    <View style={styles.flap}>{children}</View>
    <View style={styles.fold}>
      <Svg aria-hidden width="100%" height={24} viewBox="0 0 100 24" preserveAspectRatio="none">
        <Path
          // The curved lower edge of the flap.
          d="M0 0H100C70 28 30 28 0 0Z"
          fill={packetColors.paper}
        />
      </Svg>
      {seal !== undefined && <View style={styles.seal}>{seal}</View>}
      {footer}
    </View>
  </View>
);

const styles = StyleSheet.create({
  paper: { borderRadius: 12, overflow: 'hidden', backgroundColor: packetColors.fold },
  flap: { alignItems: 'center', backgroundColor: packetColors.paper },
  // Avoids a visible gap between flap and fold on some screens.
  fold: { marginTop: -1 },
  seal: { alignItems: 'center', marginTop: -72 },
});
