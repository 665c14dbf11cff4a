/*
 * Gathers a pair's trades, open orders and positions and turns them into marks for the chart, all
 * in prices of the displayed pair. Orders and manual positions arrive in prices of the traded pair
 * and are converted on the way, while one-click positions come already converted. Unknown prices
 * become 0 along this path, and a mark at 0 is dropped instead of drawn.
 */
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useCurrentUserTrades } from '@/futures/oneClick/useCurrentUserTrades';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { buildChartPriceLines, type ChartPriceLine } from '@/market/chart/chartPriceLines';
import { useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { priceText } from '@/market/chart/priceText';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { klineColors } from '@/market/views/chart/klineColors';
import type { PriceMarks } from '@/market/views/chart/VelkorKlineView';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useMarkedOrders } from './useMarkedOrders';
import {
  type MarkedPosition,
  useMarkedManualPositions,
  useMarkedOneClickPositions,
} from './useMarkedPositions';

/** Chart marks for a futures pair: open orders, entry prices, exits and liquidation prices. */
export const useFuturesMarks = (symbol: ExchangeSymbol): PriceMarks => {
  const isActive = usePageActive();
  // This switch is used twice: it lets the manual positions ask for the latest price, and it
  // decides below whether lines for trailing stops are drawn.
  const { trailPosition: showsTrailingStops } = useIndicatorData();
  const st = useStr();
  const theme = useTheme();
  const orders = useMarkedOrders(symbol, isActive);
  const trades = useCurrentUserTrades(symbol, isActive);
  const mode = symbol.options?.futuresMode;
  const displayedPair = useSymbolForFuturesMode(symbol, mode);
  /** Converts a price of the traded pair. 0 if it is unknown. */
  const displayedPrice = (price?: string) => Number(parsePriceForMode(price, displayedPair, mode) ?? 0);
  // Only the manual positions get the converter. Converting the one-click prices again would turn
  // them back on a coin-margined pair.
  const positions = [
    ...useMarkedManualPositions(symbol, { displayedPrice, showsTrailingStops }),
    ...useMarkedOneClickPositions(symbol, displayedPair),
  ];
  // Coin-margined pairs are inverted: buying dollars sells the coin.
  const isInverted = SymbolUtils.isFuturesCMSymbol(symbol);
  // A side that is not a key here gives undefined, and the code below skips such trades and
  // orders.
  const sides: Partial<Record<string, 'buy' | 'sell'>> = isInverted
    ? { SELL: 'buy', BUY: 'sell' }
    : { BUY: 'buy', SELL: 'sell' };

  const formatPrice = (price: number | string) => priceText(price, displayedDecimals(displayedPair));
  const colors = klineColors(theme);
  // Returns a list of one line or none, so that callers can spread the result without testing for
  // a missing price.
  const lineAt = (value: Numeric | undefined, name: string, color: string): ChartPriceLine[] => {
    const price = Number(value ?? 0);
    const text = `${name} ${formatPrice(price)}`;
    const left = {
      textFontFamily: 'MiSans-Regular',
      fontSize: 11,
      backgroundColor: colors.divider,
      borderColor: colors.frame,
      text,
      textColor: color,
    };
    // The test also drops NaN, which is not greater than 0.
    return price > 0 ? [{ price, tag: text, color, left, line: { color, style: 'dashed' } }] : [];
  };
  const exitNames = {
    tp: [st('word_take_profit'), theme.increase],
    sl: [st('futures_stop_loss'), theme.decrease],
    trailingStop: [st('track_title'), theme.accent],
  } as const;
  /** Opacity of the area as a hexadecimal suffix of its colour: 15 % or 10 %. */
  const alpha = theme.isDark ? '26' : '1A';
  /** Lines at the exits of one kind. The area from the entry price to the farthest one shows the possible profit or loss. */
  const exitLines = (
    { averagePrice, exits }: MarkedPosition,
    kind: keyof typeof exitNames,
  ): ChartPriceLine[] => {
    const [name, color] = exitNames[kind];
    // An unknown entry price becomes 0 and ends the work early below; otherwise the area would
    // stretch from the exit down to price 0.
    const entryPrice = Number(averagePrice ?? 0);
    const lines = exits.flatMap((exit) => (exit.kind === kind ? lineAt(exit.price, name, color) : []));
    // Trailing stops move with the market, so they have no area.
    if (kind === 'trailingStop' || !entryPrice) return lines;
    // With an entry at 50,000 and exits at 52,000 and 55,000, the distances are 2,000 and 5,000,
    // so only the line at 55,000 gets the area. Distances come from the lines, not the exits, so
    // that the index still fits after exits without a price were dropped.
    const distances = lines.map(({ price }) => Math.abs(price - entryPrice));
    // Of equally distant lines the first is taken. Without lines the index is -1, and the result
    // stays empty.
    const farthestIndex = distances.indexOf(Math.max(...distances));
    // The opacity is joined on as text, so the theme colours used for exits have to be written as
    // #RRGGBB.
    const area = { to: entryPrice, color: color + alpha };
    return lines.map((line, index) => (index === farthestIndex ? { ...line, band: area } : line));
  };
  return {
    // Trades of unknown side are left out.
    trades: trades?.flatMap(({ timestamp: time, side: tradedSide }) => {
      const side = sides[tradedSide];
      return side ? { time, side } : [];
    }),
    placedOrders: orders.flatMap((order) => {
      // Sides are swapped along with the converted price: on a coin-margined pair, an order to
      // SELL is marked as a buy.
      const price = displayedPrice(order.price);
      const side = sides[order.side];
      return side && price > 0 ? { price, side, ...('isOfBot' in order && { isOfBot: true }) } : [];
    }),
    positionLines: positions.flatMap((position) => [
      ...buildChartPriceLines({
        averagePrice: Number(position.averagePrice ?? 0),
        colors,
        formatPrice,
        translate: st,
      }),
      ...lineAt(position.liquidationPrice, st('future_grid_liquidation_price'), theme.colorWarning),
      ...exitLines(position, 'tp'),
      ...exitLines(position, 'sl'),
      ...(showsTrailingStops ? exitLines(position, 'trailingStop') : []),
    ]),
  };
};
