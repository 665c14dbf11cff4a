/*
 * Shows a percentage in one line of text, colored by its direction: the string is classified as
 * unchanged, up or down, then formatted.
 */
import { Text, type TextProps } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';

interface Props extends TextProps {
  /** Percent, as in the response. */
  percent: string;
}

/** Colored percentage of a price change. */
export const Change = ({ percent, style, ...text }: Props) => {
  const ownStyle = useStyle(styles);
  const { increase, decrease, secondary } = useTheme();
  const format = useWalletFormatters();
  // Unknown values must be caught here: `NaN > 0` is false, so the next line alone would color
  // them as a decrease. "0.00" also counts as unchanged.
  const isUnchanged = !isKnownNumber(percent) || Number(percent) === 0;
  const directionColor = Number(percent) > 0 ? increase : decrease;
  return (
    <Text
      numberOfLines={1}
      {...text}
      style={[ownStyle.text, { color: isUnchanged ? secondary : directionColor }, style]}
    >
      {format.percent(percent)}
    </Text>
  );
};

const styles = createStyles(() => ({
  text: { ...font.label, fontVariant: ['tabular-nums'] },
}));
