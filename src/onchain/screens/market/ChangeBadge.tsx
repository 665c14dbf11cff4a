/*
 * Shows a formatted percentage on a background that tells its direction. Rises and falls get the
 * theme's two colors with white text, while zero and unknown values keep the neutral base style.
 */
import { Text } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';

/** Colored badge with a price change. `percent`: "12.5" is 12.5%. */
export const ChangeBadge = ({ percent }: { percent: string }) => {
  const style = useStyle(styles);
  const { c_increase_1: increase, c_decrease_1: decrease, whiteFont } = useTheme();
  const format = useWalletFormatters();
  // The comparison is numeric, so "0" and "0.00" both count as unchanged.
  const isUnchanged = !isKnownNumber(percent) || Number(percent) === 0;
  // Anything not above zero gets the decrease color here, even an unknown value, so this style may
  // be applied only after the `isUnchanged` check.
  const directionStyle = { color: whiteFont, backgroundColor: Number(percent) > 0 ? increase : decrease };
  return (
    <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={[style.badge, !isUnchanged && directionStyle]}>
      {format.percent(percent)}
    </Text>
  );
};

const styles = createStyles((t) => ({
  badge: {
    minWidth: 68,
    paddingHorizontal: 6,
    borderRadius: corner.tag,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 28,
    fontWeight: '600',
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: t.secondary,
    backgroundColor: t.fill,
  },
}));
