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
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { type FeeRates, openedFuturesGrid, openedSpotGrid } from './gridOpening';
import { tradesBetween } from './gridTrades';

// Predicts the profit of a grid at its take-profit or stop-loss. `botAtPrice` calculates the fields of the bot's record that will be
// different at that price, and converts the record with them. All functions that return `Data` return such changed fields.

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

/** Balances of a spot grid after the trades on the way to a price. */
const tradeSpotGrid = (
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

/** Number of sell orders that a futures grid has whenever its position is 0. */
const sellOrdersWithoutPosition = (
  { trend, initPrice }: FuturesGridOrder,
  levels: readonly SafeDecimal[],
): number => {
  const lastLevel = levels.length - 1;
  // The position of a long grid consists of the coins for its sell orders.
  if (trend === GridFuturesTrend.long) return 0;
  // A short grid has sold the coins that its buy orders buy back. Without a position, all orders are sell orders.
  if (trend === GridFuturesTrend.short) return lastLevel;
  // A neutral grid starts without a position, and with sell orders at all levels above the price.
  return lastLevel - nearestLevelIndex(levels, initPrice);
};

/** Position and balance of a futures grid after the trades on the way to a price. */
const tradeFuturesGrid = (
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
  // Each filled buy order adds its size to the position, and is replaced by a sell order. Sell orders do the opposite.
  const sellOrders = sellOrdersWithoutPosition(grid, levels) + grid.position / orders.orderSize;
  // A stop that waits for its limit price has cancelled the orders.
  const isTrading =
    isTradingState(data.status) && !grid.tpsl_close_pending && grid.cate_type !== CateType.FULLY_HEDGING;
  const trades = isTrading
    ? tradesBetween({ ...orders, sellOrders }, latestPrice, price, fees.futuresMakerFee)
    : noTrades;
  if (!trades) return undefined;
  const position = grid.position + Number(trades.base);
  // The balance then includes the profit so far, as if the position had just been opened at the new price. For example, a grid has a
  // balance of 100 and 2 coins that were opened at 50. It sells one at 60, the new price, so each coin has a profit of 10.
  const balanceWithoutPosition = grid.margin_balance - grid.position * grid.position_open_price; // 100 - 2 * 50 = 0
  const balanceAfterTrades = balanceWithoutPosition + Number(trades.quote); // 0 + 60 = 60
  const balance = balanceAfterTrades + position * price; // 60 + 1 * 60 = 120
  return { position, position_open_price: price, margin_balance: balance };
};

const replaceFields = (bot: ExchangeOrder, changes: Data): ExchangeOrder | undefined =>
  convertToExchangeOrder({ ...bot.originOrderData, hm_order_data: { ...botData(bot), ...changes } });

const startedState: Data = { condition_triggered: true, status: OrderInnerStatus.running };

/** Moves a spot grid to a price. If it still waits for its trigger price, it starts there, and then trades. */
const moveSpotGrid = (bot: ExchangeOrder, move: Move): Data | undefined => {
  const grid = gridOf(bot);
  if (!grid) return undefined;
  if (!grid.isConditionAndNotTriggered)
    return isKnownState(bot.innerStatus) ? tradeSpotGrid(bot, grid, move) : undefined;
  const opened = openedSpotGrid(bot, grid, grid.condition, move.fees);
  const startedBot = opened && replaceFields(bot, { ...opened, ...startedState });
  const traded = startedBot && moveSpotGrid(startedBot, { ...move, latestPrice: grid.condition });
  return traded && { ...opened, ...startedState, ...traded };
};

/** The same for a futures grid. `data`: its record, which can be a part of the record of a hedge. */
const moveFuturesGrid = (bot: ExchangeOrder, data: Data, move: Move): Data | undefined => {
  const grid = convertFuturesGrid(data, bot);
  if (!grid.isConditionAndNotTriggered)
    return isKnownState(data.status) ? tradeFuturesGrid(grid, data, move) : undefined;
  const opened = openedFuturesGrid(bot, grid, grid.condition, move.fees);
  const startedData = opened && { ...data, ...opened, ...startedState };
  const traded = startedData && moveFuturesGrid(bot, startedData, { ...move, latestPrice: grid.condition });
  return traded && { ...opened, ...startedState, ...traded };
};

/** Moves the running grids of a hedge, which has a long and a short one. */
const moveHedge = (bot: ExchangeOrder, move: Move): Data | undefined => {
  const data = botData(bot);
  const movedSides = hedgeSides
    .filter((side) => bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning)
    .map((side) => {
      const sideData = { ...toRecordOrEmpty(data[side]), trend: side };
      const changes = moveFuturesGrid(bot, sideData, move);
      return [side, changes && { ...sideData, ...changes }] as const;
    });
  return movedSides.every(([, moved]) => moved) ? Object.fromEntries(movedSides) : undefined;
};

const moveBot = (bot: ExchangeOrder, move: Move): Data | undefined => {
  if (bot.exchangeGridV4FuturesHedgeGridOrder) return moveHedge(bot, move);
  if (bot.exchangeGridV4FuturesOrder) return moveFuturesGrid(bot, botData(bot), move);
  return moveSpotGrid(bot, move);
};

/**
 * Returns a grid with the balances and the profit that it will have if the price moves straight to `price`: with the trades at each
 * level on the way, and after its start if it is still waiting for it. Undefined if that can't be predicted.
 */
export const botAtPrice = (bot: ExchangeOrder, move: Move): ExchangeOrder | undefined => {
  const changes = moveBot(bot, move);
  const movedBot = changes && replaceFields(bot, changes);
  return movedBot && calcGridOrderProfit(movedBot, move.price);
};
