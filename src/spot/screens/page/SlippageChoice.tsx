/*
 * Renders a pressable row for a limit that the parent owns. Saving in the sheet runs `onSave`,
 * which passes the new fraction up through `onChange`, and the row changes only once the parent
 * hands it back as `slippage`.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';

/**
 * Both slippages are decimal fractions in strings, so 0.5% is "0.005".
 */
interface Props {
  /** Fraction of the price; "0" for no limit. */
  slippage: string;
  /** Slippage that the exchange recommends. */
  recommended?: string;
  onChange: (slippage: string) => void;
}

/** Shows the slippage limit of one-click orders, and opens a sheet to change it. */
export const SlippageChoice = ({ slippage, recommended, onChange }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const st = useStr();
  const num = useNum();
  const onSave = (newSlippage: string) => {
    onChange(newSlippage);
    // Closes the sheet.
    return true;
  };
  // The comparison with 0 picks the label: "0.005" is formatted as a percentage, while "0" or text
  // that isn't a number (NaN) shows the word for a disabled limit.
  return (
    <TouchableOpacity onPress={() => openSlippageSheet({ slippage, recommended, onSave })} style={style.row}>
      <Text style={style.name}>{st('slippage_limit')}</Text>
      <Text style={style.selected}>
        {Number(slippage) > 0 ? num(slippage, { style: 'percent', precision: 2 }) : st('fm_staking_disabled')}
      </Text>
      <ForwardArrow size={12} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { ...font.label, color: t.secondary },
  selected: {
    flex: 1,
    textAlign: 'right',
    ...font.label,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
