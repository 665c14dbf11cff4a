/*
 * Sums the profit of several positions and shows one line per coin, since amounts in different
 * coins can't be added up. The orders give the distinct pairs, one ticker subscription covers
 * these, and `profitsByCoin` looks up the latest price of each order in the result.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { profitsByCoin } from '@/futures/oneClick/profits';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { gainFormat } from '@/network/number/moneyFormat';

interface Props {
  /**
   * `OneClickPositions` passes just the positions that aren't being filled at the market at the
   * moment, and renders this total from two such positions on.
   */
  orders: readonly OneClickOrder[];
  isActive: boolean;
}

/** Total profit of all positions, per coin. */
export const PositionsProfit = ({ orders, isActive }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // The map keeps one entry per pair: two positions in BTC/USDT and one in ETH/USDT give two
  // symbols to subscribe to, not three.
  const pairs = [...new Map(orders.map(({ base, quote }) => [`${base}/${quote}`, { base, quote }])).values()];
  const tickers = useTickerBatch({ symbols: pairs, isActive, interval: 1000 });
  // Without a price, `profit` is undefined and reads "--".
  const profits = profitsByCoin(orders, (order) => tickers?.get(getSymbolKey(order))?.latest);
  // A profit of zero is still an object and so truthy, and takes the colour of a gain. Without a
  // profit the line keeps the neutral colour of `style.profit`, which `up` and `down` override by
  // coming later in the array.
  return (
    <View style={style.total}>
      <Text style={style.caption}>{st('one_click_total_gain')}</Text>
      {profits.map(({ coin, profit }) => (
        <Text key={coin} style={[style.profit, profit && (profit.isNegative() ? style.down : style.up)]}>
          {`${num(profit, gainFormat(profit, getFuturesCoinPrecision(coin)))} ${coin === VIRTUAL_CURRENCY ? st('vusd_tag') : coin}`}
        </Text>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  total: { flexShrink: 1 },
  caption: { ...font.tag, color: t.secondary },
  profit: {
    ...font.label,
    fontWeight: '600',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  up: { color: t.increase },
  down: { color: t.decrease },
}));
