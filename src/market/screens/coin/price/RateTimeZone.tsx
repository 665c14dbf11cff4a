/*
 * Formats a fraction as a signed, colored percentage with two decimals, so 0.02 becomes "+2.00%",
 * and puts the optional period next to it.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { changeColor } from '@/market/views/pair/changeColor';

interface Props {
  /** As a fraction: 0.01 is 1%. */
  changePercent?: number;
  /** Period of the change, such as "1M". */
  label?: string;
}

/** A price change in percent, with its period if given. */
export const RateTimeZone = ({ changePercent, label }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const num = useNum();
  // Rejects undefined, `NaN` and infinite values, which are shown as '--'. 0 passes, because an
  // unchanged price is a valid result.
  const hasValue = changePercent !== undefined && Number.isFinite(changePercent);
  return (
    <View style={style.badge}>
      <Text style={[style.change, { color: changeColor(changePercent, theme) }]}>
        {hasValue ? num(changePercent, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--'}
      </Text>
      {label !== undefined && <Text style={style.label}>{label}</Text>}
    </View>
  );
};

/**
 * Tabular digits have equal widths, so the label after the number doesn't shift when only digits
 * change.
 */
const styles = createStyles((t) => ({
  badge: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  change: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  label: { ...font.label, color: t.secondary },
}));
