import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { balanceFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { stringEnum } from '@/network/stringEnum';
import { showConversionSheet } from './showConversionSheet';

/**
 * Form from which a conversion is opened, for analytics: `ai_hedging` for new futures grids, `smart_rebalance` for
 * portfolios that are rebalanced, and `grid_v4` for all others.
 */
export const SwapFromType = stringEnum('grid_v4', 'ai_hedging', 'smart_rebalance');
export type SwapFromType = keyof typeof SwapFromType;

interface Props {
  symbol: ExchangeSymbol;
  from: SwapFromType;
  /** `undefined` or an empty string while unknown. */
  available?: Numeric;
  /** Coin of the balance. Forms can also pass the pair's base coin. */
  quoteDisplay: string;
  /** Called with the received amount of a conversion. */
  onSuccess?: (received: string) => void;
  style?: StyleProp<ViewStyle>;
}

/** Available balance of a form, with a button to convert the pair's other coin. */
export const AvailableBalanceItem = (props: Props) => {
  const { symbol, from, available, quoteDisplay, onSuccess } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isBalanceKnown = available !== undefined && available !== '';
  const amount = isBalanceKnown
    ? num(available, { ...balanceFormat(available, quoteDisplay), coin: quoteDisplay })
    : `-- ${quoteDisplay}`;
  const openConversion = () => {
    report('swap_open', { from });
    showConversionSheet({
      symbol,
      side: quoteDisplay === symbol.baseDisplay ? 'buy' : 'sell',
      onConverted: onSuccess,
    });
  };
  return (
    <View style={[style.row, props.style]}>
      <Text style={style.label}>{st('word_available')}</Text>
      <TouchableOpacity
        aria-label={`${amount}, ${st('swap_title')}`}
        onPress={openConversion}
        hitSlop={12}
        style={style.button}
      >
        <Text style={style.amount}>{amount}</Text>
        <ArrowLeftRight size={16} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  label: { ...font.label, color: t.secondary },
  button: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  amount: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
