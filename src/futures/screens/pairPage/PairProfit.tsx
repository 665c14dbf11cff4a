import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import type { FuturesPosition } from '@/futures/account/customAsset';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { netProfitOf } from '@/futures/oneClick/profits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useTicker } from '@/market/ticker/useTicker';
import { gainFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  symbol: ExchangeSymbol;
  manual: readonly FuturesPosition[];
  oneClick: readonly OneClickOrder[];
  isActive: boolean;
}

/** Total profit of the open positions in a pair: the sum of the profits on their cards. */
export const PairProfit = ({ symbol, manual, oneClick, isActive }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { base, quote, quoteDisplay } = symbol;
  const latest = useTicker({ base, quote, isActive })?.latest;
  const mark = useFuturesIndex({ base, quote, isActive })?.mark_price || undefined;
  // Manual positions are valued at the mark price. Until it has loaded, the profit that the server sent with the position counts.
  // One-click positions are valued at the latest price; without it, the total is "--".
  const totalProfit = [
    ...manual.map(
      (position) =>
        (mark === undefined ? position : calculatePositionAt(position, mark)).unrealizedPnl ?? Number.NaN,
    ),
    ...oneClick.map((order) => (latest === undefined ? Number.NaN : netProfitOf(order, latest))),
  ].reduce<SafeDecimal>((sum, value) => sum.plus(value), new SafeDecimal(0));
  return (
    <View style={style.row}>
      <Text style={style.caption}>
        {/* Only one-click positions include the profit of parts closed before, so a sum of both kinds has a neutral name. */}
        {st(oneClick.length > 0 ? 'word_profit' : 'position_open_pnl')}
      </Text>
      <Text
        style={[style.gain, !totalProfit.isNaN() && (totalProfit.isNegative() ? style.loss : style.profit)]}
      >
        {`${num(totalProfit, gainFormat(totalProfit, getFuturesCoinPrecision(quote)))} ${quoteDisplay}`}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { paddingTop: 12, flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  caption: { ...font.label, color: t.secondary },
  gain: { ...font.body, fontWeight: '600', color: t.secondary, fontVariant: ['tabular-nums'] },
  profit: { color: t.increase },
  loss: { color: t.decrease },
}));
