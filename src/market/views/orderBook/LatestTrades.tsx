/*
 * Draws the most recent trades of a pair as rows of price, quantity and time below a line of
 * titles. The trades are requested with the symbol as passed in, while titles and decimals come
 * from its counterpart for the futures mode. Each row therefore converts its own trade with
 * `toDisplayedTrade` before the cells format it. Until trades arrive, a loading view or a text
 * takes the place of the list at the same height.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { LoadingView } from '@/component/loading/LoadingView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import type { Trade } from '@/market/depth/TradesWebSocket';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { toDisplayedTrade, useLatestTrades } from './displayedTrades';
import { compactDecimals } from './list/compactDecimals';
import { PriceCell, QuantityCell } from './list/orderBookCells';

/**
 * Limits the requested trades and also sets the height of the list: 25 + 14 × 22 = 333. The 25 and
 * 22 must match the heights of `titles` and `row`, or a full list would overflow or leave a gap.
 */
const maxCount = 14;

interface RowProps {
  trade: Trade;
  /** Shows 1 ÷ price, for coin-margined pairs. */
  isInverted: boolean;
  pricePrecision?: number;
  quantityPrecision: number;
}

/**
 * `memo` compares props by identity, so a row is skipped when new trades arrive, as long as its
 * own `trade` is still the same object.
 */
const Row = memo(({ trade, isInverted, pricePrecision, quantityPrecision }: RowProps) => {
  const style = useStyle(styles);
  const { hour_second } = useDateFormatter();
  // With `isInverted`, a buy of 0.5 at 50,000 becomes a sell of 25,000 at 0.00002. The colour has
  // to follow the converted `isBuy`, not `trade.side`.
  const { isBuy, price, amount } = toDisplayedTrade(trade, isInverted);
  return (
    <View style={style.row}>
      <View style={style.start}>
        <PriceCell price={price} side={isBuy ? 'buy' : 'sell'} precision={pricePrecision} />
      </View>
      <View style={style.middle}>
        <QuantityCell quantity={amount} precision={quantityPrecision} />
      </View>
      <Text style={style.time}>{hour_second(trade.timestamp)}</Text>
    </View>
  );
});

/** Latest trades of a pair, newest first. */
export const LatestTrades = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const trades = useLatestTrades(symbol, maxCount);
  // Hooks have to stay above the early return below, because React needs the same hooks in the
  // same order on each render.
  const { isLate } = useLoadTimeout();
  // An empty list is loading until the timeout. After that, the pair counts as one without trades.
  if (!trades.length)
    return isLate ? (
      <Text style={[style.list, style.emptyText]}>{st('order_book_no_trades')}</Text>
    ) : (
      <LoadingView size={24} style={style.list} />
    );
  return (
    <View style={style.list}>
      <View style={style.titles}>
        <Text style={[style.title, style.start]}>
          {st('order_book_price', { coin: displayedPair.quoteDisplay })}
        </Text>
        <Text numberOfLines={1} style={[style.title, style.middleTitle]}>
          {st('order_book_quantity', { coin: displayedPair.baseDisplay })}
        </Text>
        <Text style={[style.title, style.endTitle]}>{st('order_book_time')}</Text>
      </View>
      {trades.map((trade) => (
        <Row
          key={trade.id}
          trade={trade}
          isInverted={SymbolUtils.isFuturesCMSymbol(symbol)}
          pricePrecision={displayedDecimals(displayedPair)}
          quantityPrecision={compactDecimals(displayedPair)}
        />
      ))}
    </View>
  );
};

/**
 * Titles and cells use the same flex values of 1, 1 and 0.75, which keeps the columns aligned:
 * 100, 100 and 75 at a width of 275.
 */
const styles = createStyles((t) => ({
  list: { flex: 0, height: 25 + maxCount * 22 },
  emptyText: { paddingTop: 64, fontSize: 14, textAlign: 'center', color: t.secondary },
  titles: { height: 25, flexDirection: 'row', alignItems: 'center' },
  title: { fontSize: 12, color: t.secondary },
  row: { height: 22, flexDirection: 'row', alignItems: 'center' },
  start: { flex: 1 },
  middle: { flex: 1, alignItems: 'flex-end' },
  middleTitle: { flex: 1, textAlign: 'right' },
  // Times are short: leave more space for the names of coins.
  endTitle: { flex: 0.75, textAlign: 'right' },
  time: {
    flex: 0.75,
    fontSize: 12,
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
    color: t.secondary,
  },
}));
