/*
 * Draws a section title as a centred row with a slim arrow on either side. The arrows take their
 * colour from the theme and are marked as hidden from screen readers, which leaves the title as
 * the only content.
 */
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * The path is a shaft that widens from a point at the left, followed by a triangular head. It
 * points right; `isMirrored` flips it to point left.
 */
const Arrow = ({ isMirrored = false }: { isMirrored?: boolean }) => {
  const { primarySub } = useTheme();
  return (
    <Svg
      aria-hidden
      width={40}
      height={4}
      viewBox="0 0 54 4"
      style={isMirrored && { transform: [{ scaleX: -1 }] }}
    >
      <Path d="M0 2 48 1.2v1.6Z M48 0l6 2-6 2Z" fill={primarySub} />
    </Svg>
  );
};

/** Section title between two arrows. */
export const ArrowStep = ({ text, style }: { text: string; style?: StyleProp<TextStyle> }) => {
  const defaultStyle = useStyle(styles);
  return (
    <View style={defaultStyle.row}>
      <Arrow />
      <Text role="heading" style={[defaultStyle.text, style]}>
        {text}
      </Text>
      <Arrow isMirrored />
    </View>
  );
};

/**
 * `flexShrink` lets a long title wrap instead of pushing the arrows out of the row.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  text: {
    flexShrink: 1,
    ...font.large,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
}));
