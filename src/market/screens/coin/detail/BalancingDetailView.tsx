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
import { toDisplayedTrade, useLatestTrades } from '@/market/views/orderBook/displayedTrades';

/** Number of trades that are compared. */
const maxCount = 100;

interface Volumes {
  bought: number;
  sold: number;
}

/** Adds up the quantities of market buys and sells. `isInverted`: for coin-margined pairs, whose buys are displayed as sells. */
export const sumTradeVolumes = (trades: readonly Trade[], isInverted: boolean): Volumes => {
  const volumes = { bought: 0, sold: 0 };
  for (const trade of trades) {
    const { isBuy, amount } = toDisplayedTrade(trade, isInverted);
    volumes[isBuy ? 'bought' : 'sold'] += amount;
  }
  return volumes;
};

/** Scale from sells (left) to buys (right). Its pointer moves towards the side with the larger volume. */
const BalancingSlidingView = ({ bought, sold }: Volumes) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { increase, decrease } = useTheme();
  const buyShare = bought / (bought + sold);
  // Rounded as in the order book, so that both shares add up to 100%.
  const buyPercent = Math.round(buyShare * 100);
  const dominantPercent = num(Math.max(buyPercent, 100 - buyPercent) / 100, {
    style: 'percent',
    precision: 0,
  });
  const name = st(buyPercent >= 50 ? 'order_book_buy' : 'order_book_sell');
  // Limited, so that the label stays on the screen.
  const labelPosition = Math.min(Math.max(buyShare, 0.25), 0.75);
  return (
    <View>
      <View style={style.row}>
        <View style={{ flex: labelPosition }} />
        <View style={style.anchor}>
          <Text numberOfLines={1} style={style.bubble}>{`${name} ${dominantPercent}`}</Text>
        </View>
        <View style={{ flex: 1 - labelPosition }} />
      </View>
      <View style={style.row}>
        <View style={{ flex: buyShare }} />
        <View style={style.pointer} />
        <View style={{ flex: 1 - buyShare }} />
      </View>
      <View style={style.bar}>
        <GradientFill colors={[decrease, increase]} end={[1, 0]} />
      </View>
    </View>
  );
};

/** Compares the latest market buys and sells of a pair. */
export const BalancingDetailView = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const trades = useLatestTrades(symbol, maxCount);
  const { isLate } = useLoadTimeout();
  const volumes = sumTradeVolumes(trades, SymbolUtils.isFuturesCMSymbol(symbol));
  const hasTrades = volumes.bought + volumes.sold > 0;
  if (!hasTrades)
    return isLate ? <Text style={style.note}>{st('order_book_no_trades')}</Text> : <LoadingView size={24} />;
  // `displayedPair.amount` is the number of decimals of quantities.
  const amount = (value: number) =>
    `${num(value, { precision: Math.min(displayedPair.amount, 3) })} ${displayedPair.baseDisplay}`;
  return (
    <View style={style.section}>
      <LeftToRight style={style.gauge}>
        <BalancingSlidingView {...volumes} />
        <View style={style.labels}>
          <Text style={style.sold}>{st('order_book_sell')}</Text>
          <Text style={style.bought}>{st('order_book_buy')}</Text>
        </View>
        <View style={style.labels}>
          <Text style={style.amount}>{amount(volumes.sold)}</Text>
          <Text style={style.amount}>{amount(volumes.bought)}</Text>
        </View>
      </LeftToRight>
      <Text style={style.note}>{st('pair_balance_about')}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  section: { paddingTop: 8 },
  // Not mirrored for right-to-left languages.
  gauge: { gap: 4 },
  row: { flexDirection: 'row' },
  // Negative margins centre the label on its position without taking space.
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
  labels: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  sold: { ...font.label, color: t.decrease },
  bought: { ...font.label, color: t.increase },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { paddingTop: 8, ...font.label, color: t.secondary },
}));
