/*
 * Draws a centred heading with the same decorative ear on both sides, the right one flipped. The
 * ears are hidden from screen readers, which get only the heading.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import Svg, { G, Path } from 'react-native-svg';
import { gold } from './gold';

/** A leaf of the wheat ear. */
const leaf = 'M0 0C-5 -1 -7 -4 -6.5 -7C-3 -6.5 -0.5 -4 0 0Z';

/**
 * Each leaf starts at the origin, so `translate` sets where it is attached to the stem. Transforms
 * apply from right to left: the top leaf is scaled to 0.8, turned by 44 degrees and then moved to
 * (9, 4.5). As `style` comes last, a `transform` in it would replace the mirroring.
 */
const WheatEar = ({ isMirrored = false, style }: { isMirrored?: boolean; style?: StyleProp<ViewStyle> }) => (
  <View aria-hidden style={[styles.ear, isMirrored && { transform: [{ scaleX: -1 }] }, style]}>
    <Svg width="100%" height="100%" viewBox="0 0 13 28">
      <Path d="M12 27.5C6.5 23 5 14 9 3" fill="none" stroke={gold.quiet} strokeWidth={0.8} />
      <G fill={gold.quiet}>
        <Path d={leaf} transform="translate(9.2 25) rotate(-24)" />
        <Path d={leaf} transform="translate(7 20) rotate(-12)" />
        <Path d={leaf} transform="translate(6.6 14.5) rotate(4)" />
        <Path d={leaf} transform="translate(7.6 9) rotate(18)" />
        <Path d={leaf} transform="translate(9 4.5) rotate(44) scale(0.8)" />
      </G>
    </Svg>
  </View>
);

interface Props {
  title: string;
  /** Replaces the default text style. */
  titleStyle?: StyleProp<TextStyle>;
  /**
   * Applies to both ears. The styles for one side come after it and win where both set the same
   * property.
   */
  iconStyle?: StyleProp<ViewStyle>;
  leftIconStyle?: StyleProp<ViewStyle>;
  rightIconStyle?: StyleProp<ViewStyle>;
}

/** Title of a page, between two wheat ears. */
export const BenefitTitle = ({
  title,
  titleStyle = styles.title,
  iconStyle,
  leftIconStyle,
  rightIconStyle,
}: Props) => (
  <View style={styles.row}>
    <WheatEar style={[iconStyle, leftIconStyle]} />
    <Text role="heading" aria-level={1} style={titleStyle}>
      {title}
    </Text>
    <WheatEar isMirrored style={[iconStyle, rightIconStyle]} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  ear: { width: 13, height: 28 },
  title: { flexShrink: 1, fontSize: 20, letterSpacing: 0, textAlign: 'center', color: gold.quiet },
});
