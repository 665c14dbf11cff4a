import { GridFuturesTrend, OrderInnerStatus } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid, type FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import { type GridOrder, hasMovingRange } from '@/bot/read/spotGridRecord';
import { CateType } from '@/bot/terms';
import { type Data, toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { type FeeRates, openedFuturesGrid, openedSpotGrid } from './gridOpening';
import { tradesBetween } from './gridTrades';

// Predicts the profit of a grid at its take-profit or stop-loss. `botAtPrice` changes the fields of the bot's record that will be
// different at that price, and converts the record again:
// - `spotGridAt` and `futuresGridAt` add the trades on the way to the price.
// - `withSpotGridAt` and `futuresFieldsAt` first start a grid that still waits for its trigger price.
// - `withHedgeAt` does the same for both grids of a hedge.

/** Prices belong to the traded pair. */
interface Move {
  latestPrice: number;
  price: number;
  fees: FeeRates;
}

/** Trades of a grid that is paused, or never trades. */
const noTrades = { base: 0, quote: 0 };

const ordersOf = ({ high, low, number, gridType }: GridOrder | FuturesGridOrder, data: Data) => ({
  top: String(high),
  bottom: String(low),
  count: String(number),
  gridType: gridType ?? 'arithmetic',
  orderSize: toNumberOrNaN(data.per_volume),
});

const isTradingState = (status: unknown) => status === OrderInnerStatus.running;
const isKnownState = (status: unknown) => isTradingState(status) || status === OrderInnerStatus.paused;

/** Fields in the record of a spot grid that change until a price is reached. */
const spotGridAt = (
  bot: ExchangeOrder,
  grid: GridOrder,
  { latestPrice, price, fees }: Move,
): Data | undefined => {
  const data = botData(bot);
  // The range would follow the price, and the grid would trade differently.
  if (hasMovingRange(data) && price > grid.high) return undefined;
  const orders = ordersOf(grid, data);
  // The collateral of a loan grid isn't traded.
  const coins = grid.baseAmount - (bot.orderType === 'gridLoan' ? grid.initBaseAmount : 0);
  const trades = isTradingState(data.status)
    ? tradesBetween({ ...orders, sellOrders: coins / orders.orderSize }, latestPrice, price, fees.spotFee)
    : noTrades;
  if (!trades) return undefined;
  const [base, quote] = [Number(trades.base), Number(trades.quote)];
  return {
    base_amount: grid.baseAmount + base,
    quote_amount: grid.quoteAmount + quote,
    latest_base_amount: grid.latestBaseAmount + base,
    latest_quote_amount: grid.latestQuoteAmount + quote,
  };
};

/** Fields in the record of a futures grid that change until a price is reached. */
const futuresGridAt = (
  grid: FuturesGridOrder,
  data: Data,
  { latestPrice, price, fees }: Move,
): Data | undefined => {
  const isShort = grid.trend === GridFuturesTrend.short;
  // The range would follow the price, and the grid would trade differently.
  if (hasMovingRange(data) && (isShort ? price < grid.low : price > grid.high)) return undefined;
  const orders = ordersOf(grid, data);
  const levels = gridLevels(orders)?.levels;
  if (!levels) return undefined;
  const lastLevel = levels.length - 1;
  /** Number of sell orders when the grid has no position. A neutral grid starts without one. */
  const sellOrdersWithoutPosition = {
    long: 0,
    short: lastLevel,
    no_trend: lastLevel - nearestLevelIndex(levels, grid.initPrice),
  }[grid.trend];
  const sellOrders = sellOrdersWithoutPosition + grid.position / orders.orderSize;
  // A stop that waits for its limit price has cancelled the orders.
  const isTrading =
    isTradingState(data.status) && !grid.tpsl_close_pending && grid.cate_type !== CateType.FULLY_HEDGING;
  const trades = isTrading
    ? tradesBetween({ ...orders, sellOrders }, latestPrice, price, fees.futuresMakerFee)
    : noTrades;
  if (!trades) return undefined;
  const position = grid.position + Number(trades.base);
  // Includes the unrealized profit, so the position counts as opened at the new price.
  const balance =
    grid.margin_balance - grid.position * grid.position_open_price + Number(trades.quote) + position * price;
  return { position, position_open_price: price, margin_balance: balance };
};

/** Lets a grid that waits for its trigger price start there. Returns the changed fields. */
const started = (opened: Data | undefined) =>
  opened && { ...opened, condition_triggered: true, status: OrderInnerStatus.running };

const replaceData = (bot: ExchangeOrder, changes: Data): ExchangeOrder | undefined =>
  convertToExchangeOrder({ ...bot.originOrderData, hm_order_data: { ...botData(bot), ...changes } });

const withSpotGridAt = (bot: ExchangeOrder, grid: GridOrder, move: Move): ExchangeOrder | undefined => {
  if (grid.isConditionAndNotTriggered) {
    const opening = started(openedSpotGrid(bot, grid, grid.condition, move.fees));
    const startedBot = opening && replaceData(bot, opening);
    const startedGrid = startedBot && gridOf(startedBot);
    return startedGrid && withSpotGridAt(startedBot, startedGrid, { ...move, latestPrice: grid.condition });
  }
  const changes = isKnownState(bot.innerStatus) ? spotGridAt(bot, grid, move) : undefined;
  return changes && replaceData(bot, changes);
};

const futuresFieldsAt = (bot: ExchangeOrder, data: Data, move: Move): Data | undefined => {
  const grid = convertFuturesGrid(data, bot);
  if (grid.isConditionAndNotTriggered) {
    const opening = started(openedFuturesGrid(bot, grid, grid.condition, move.fees));
    const changes =
      opening && futuresFieldsAt(bot, { ...data, ...opening }, { ...move, latestPrice: grid.condition });
    return changes && { ...opening, ...changes };
  }
  return isKnownState(data.status) ? futuresGridAt(grid, data, move) : undefined;
};

const withHedgeAt = (bot: ExchangeOrder, move: Move): ExchangeOrder | undefined => {
  const data = botData(bot);
  const changedSides = hedgeSides
    .filter((side) => bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning)
    .map((side) => {
      const sideData = { ...toRecordOrEmpty(data[side]), trend: side };
      const changes = futuresFieldsAt(bot, sideData, move);
      return [side, changes && { ...sideData, ...changes }] as const;
    });
  return changedSides.some(([, changed]) => !changed)
    ? undefined
    : replaceData(bot, Object.fromEntries(changedSides));
};

const withTradesUntil = (bot: ExchangeOrder, move: Move): ExchangeOrder | undefined => {
  if (bot.exchangeGridV4FuturesHedgeGridOrder) return withHedgeAt(bot, move);
  if (bot.exchangeGridV4FuturesOrder) {
    const changes = futuresFieldsAt(bot, botData(bot), move);
    return changes && replaceData(bot, changes);
  }
  const grid = gridOf(bot);
  return grid && withSpotGridAt(bot, grid, move);
};

/**
 * Returns a grid with the balances and the profit that it will have if the price moves straight to `price`: with the trades at each
 * level on the way, and after its start if it is still waiting for it. Undefined if that can't be predicted.
 */
export const botAtPrice = (bot: ExchangeOrder, move: Move): ExchangeOrder | undefined => {
  const changedBot = withTradesUntil(bot, move);
  return changedBot && calcGridOrderProfit(changedBot, move.price);
};
