/*
 * Shows in one line how much of the investment a futures grid is expected to trade with and how
 * much it holds back. The parent supplies the estimate; while it loads, rings take the place of
 * both amounts.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { EstimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { LoadingRing } from '@/component/loading/LoadingRing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  /** Undefined without an amount. */
  split?: EstimatedSplit;
  /** The estimate is loading. */
  isLoading: boolean;
  symbol: ExchangeSymbol;
}

/** Estimated split of the investment into traded money and reserve. */
export const EstimatedUse = ({ split, isLoading, symbol }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [traded, reserved] = [st('grid_futures_real_invest_short'), st('grid_futures_es_keep_invest')];
  // Comes before any use of `split`, so amounts from an earlier estimate aren't shown while a new
  // one loads.
  if (isLoading) {
    const spinner = <LoadingRing size={12} color={secondary} />;
    return (
      <View role="status" aria-label={st('common_loading')} style={style.waiting}>
        <Text style={style.text}>{traded}</Text>
        {spinner}
        <Text style={style.text}>{`+ ${reserved}`}</Text>
        {spinner}
        <Text style={style.text}>{symbol.quoteDisplay}</Text>
      </View>
    );
  }
  // Only a missing value becomes "--". An amount of 0 is shown as a number.
  const amount = (value?: Numeric) =>
    value === undefined ? '--' : num(value, { precision: investmentDecimals(symbol) });
  // Margin of the initial position and of the open orders. `split.margin` is the reserve.
  const tradedAmount = amount(split && new SafeDecimal(split.position).plus(split.orders));
  // With a position of 30, orders of 50 and a margin of 20, the traded amount is 80 and the
  // reserve 20. Without a split, both are "--".
  return (
    <Text style={style.text}>
      {`${traded} (${tradedAmount}) + ${reserved} (${amount(split?.margin)}) ${symbol.quoteDisplay}`}
    </Text>
  );
};

const styles = createStyles((t) => ({
  waiting: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4 },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
