import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { isAwaitingTrigger, isClosing, isPaused } from '@/bot/card/botState';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { trendTag } from '@/bot/card/presentations/directionTags';
import { displayedLatestPrice } from '@/bot/card/presentations/futuresGridFigures';
import { hedgeClosePriceOf } from '@/bot/card/presentations/hedgeGrids';
import { isFullyHedgingByOrder as neverTrades } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import type { RangeChartData, RangeChartGrid } from '@/bot/screens/components/rangeScale';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// A hedge is a bot with two futures grids, its long and its short side.

const gridsOf = (bot: ExchangeOrder): RangeChartGrid[] => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  // Names with `ForUI` are displayed prices, which are inverted for coin-margined pairs. Without an upper limit, `high` is 0.
  const toChartGrid = (grid: FuturesGridOrder): RangeChartGrid => ({
    name: hedge && trendTag(grid.trendForUI).text,
    bottom: grid.lowForUI,
    top: grid.highForUI || undefined,
    count: grid.number,
    gridType: grid.gridType,
  });
  if (futures) return [toChartGrid(futures)];
  // Closed sides of a hedge are omitted while the other one is running.
  if (hedge)
    return [hedge.long, hedge.short]
      .filter((side) => side !== undefined)
      .filter((side) => side.isRunning || !bot.isRunning)
      .map(toChartGrid);
  const grid = gridOf(bot);
  return grid
    ? [{ bottom: grid.low, top: grid.high || undefined, count: grid.number, gridType: grid.gridType }]
    : [];
};

/** If the pair is no longer listed, the decimals follow from the limits of the range. */
const decimalsOf = (grids: readonly RangeChartGrid[]): number =>
  Math.max(
    ...grids.flatMap(({ bottom, top = 0 }) =>
      [bottom, top].map((limit) => new SafeDecimal(limit).decimalPlaces()),
    ),
  );

/** Displayed price at which the bot ended. */
const closePriceOf = (bot: ExchangeOrder): number | undefined => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  if (bot.isRunning) return undefined;
  // `latestPrice` is no longer updated after the end of a bot.
  if (futures) return displayedLatestPrice(futures);
  return hedge ? hedgeClosePriceOf(hedge) : gridOf(bot)?.latestPrice;
};

/** Whether the bot has no grid orders at the moment, so that its chart shows none. */
const isIdle = (bot: ExchangeOrder): boolean =>
  !bot.isRunning ||
  isClosing(bot) ||
  isPaused(bot) ||
  isAwaitingTrigger(bot) ||
  // It makes its first trades, and places the grid's orders afterwards.
  bot.innerStatus === OrderInnerStatus.openPosition ||
  // Its take-profit or stop-loss was reached, and a limit order closes it.
  bot.exchangeGridV4FuturesOrder?.tpsl_close_pending === true;

/** Where a grid trades. Undefined for other kinds, for hidden settings, and for grids that only hold their position. */
export const rangeOf = (bot: ExchangeOrder): RangeChartData | undefined => {
  if (neverTrades(bot)) return undefined;
  const { base, quote, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const grids = gridsOf(bot).filter(({ bottom }) => Number(bottom) > 0);
  if (!grids.length || areRangesHidden(bot)) return undefined;
  const futures = bot.exchangeGridV4FuturesOrder ?? hedge?.long ?? hedge?.short;
  const displayedPair = futures?.symbolForUI ?? SymbolDataProvider.getSymbol(base, quote);
  return {
    pair: { base, quote },
    precision: displayedPair ? displayedDecimals(displayedPair) : decimalsOf(grids),
    mode: futures?.mode,
    closePrice: closePriceOf(bot),
    isIdle: isIdle(bot),
    grids,
  };
};
