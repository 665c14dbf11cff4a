import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { LoadingView } from '@/component/loading/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import type { Trade } from '@/market/depth/TradesWebSocket';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { shownTrade, useLatestTrades } from '@/market/views/orderBook/shownTrades';

const maxCount = 100;

interface Taken {
  bought: number;
  sold: number;
}

/** How much of a pair's coin buyers and sellers have taken from each other. */
export const takenIn = (trades: readonly Trade[], isInverted: boolean): Taken => {
  const taken = { bought: 0, sold: 0 };
  for (const trade of trades) {
    const { isBuy, amount } = shownTrade(trade, isInverted);
    taken[isBuy ? 'bought' : 'sold'] += amount;
  }
  return taken;
};

/** On which side the market leans: sellers stand at the left, buyers at the right. */
const BalancingSlidingView = ({ bought, sold }: Taken) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { increase, decrease } = useTheme();
  const share = bought / (bought + sold);
  // Rounded as in the order book: what the other side has is the rest of 100.
  const buys = Math.round(share * 100);
  const larger = num(Math.max(buys, 100 - buys) / 100, { style: 'percent', precision: 0 });
  const name = st(buys >= 50 ? 'order_book_buy' : 'order_book_sell');
  // Its words stay on the page where the market leans all the way.
  const place = Math.min(Math.max(share, 0.25), 0.75);
  return (
    <View>
      <View style={style.row}>
        <View style={{ flex: place }} />
        <View style={style.anchor}>
          <Text numberOfLines={1} style={style.bubble}>{`${name} ${larger}`}</Text>
        </View>
        <View style={{ flex: 1 - place }} />
      </View>
      <View style={style.row}>
        <View style={{ flex: share }} />
        <View style={style.pointer} />
        <View style={{ flex: 1 - share }} />
      </View>
      <View style={style.bar}>
        <GradientFill colors={[decrease, increase]} end={[1, 0]} />
      </View>
    </View>
  );
};

/** Whether a pair has been bought or sold more lately. */
export const BalancingDetailView = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const shown = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const trades = useLatestTrades(symbol, maxCount);
  const { isLate } = useLoadTimeout();
  const taken = takenIn(trades, SymbolUtils.isFuturesCMSymbol(symbol));
  if (!(taken.bought + taken.sold > 0))
    return isLate ? <Text style={style.about}>{st('order_book_no_trades')}</Text> : <LoadingView size={24} />;
  const amount = (value: number) =>
    `${num(value, { precision: Math.min(shown.amount, 3) })} ${shown.baseDisplay}`;
  return (
    <View style={style.part}>
      <LeftToRight style={style.gauge}>
        <BalancingSlidingView {...taken} />
        <View style={style.ends}>
          <Text style={style.sold}>{st('order_book_sell')}</Text>
          <Text style={style.bought}>{st('order_book_buy')}</Text>
        </View>
        <View style={style.ends}>
          <Text style={style.amount}>{amount(taken.sold)}</Text>
          <Text style={style.amount}>{amount(taken.bought)}</Text>
        </View>
      </LeftToRight>
      <Text style={style.about}>{st('pair_balance_about')}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  part: { paddingTop: 8 },
  // In every language, sellers stand at the left.
  gauge: { gap: 4 },
  row: { flexDirection: 'row' },
  // It takes no room: its middle stands at the share.
  anchor: { width: 160, marginHorizontal: -80 },
  bubble: {
    textAlign: 'center',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  pointer: { width: 2, height: 8, backgroundColor: t.accent },
  bar: { height: 8, borderRadius: 4, overflow: 'hidden' },
  ends: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  sold: { ...font.label, color: t.decrease },
  bought: { ...font.label, color: t.increase },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  about: { paddingTop: 8, ...font.label, color: t.secondary },
}));
