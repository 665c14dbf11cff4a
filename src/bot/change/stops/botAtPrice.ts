import { OrderInnerStatus } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { convertFuturesGrid } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { type ChangedFields, isTradingState, type Move } from './gridMove';
import { openedFuturesGrid, openedSpotGrid } from './gridOpening';
import { tradeFuturesGrid } from './tradeFuturesGrid';
import { tradeSpotGrid } from './tradeSpotGrid';

// Predicts the profit of a grid at its take-profit or stop-loss. `botAtPrice` calculates the fields of the bot's record that will be
// different at that price, and converts the record with them.

const replaceFields = (bot: ExchangeOrder, changes: ChangedFields): ExchangeOrder | undefined =>
  convertToExchangeOrder({ ...bot.originOrderData, hm_order_data: { ...botData(bot), ...changes } });

const isKnownState = (status: unknown) => isTradingState(status) || status === OrderInnerStatus.paused;
const startedState: ChangedFields = { condition_triggered: true, status: OrderInnerStatus.running };

/** Moves a spot grid to a price. If it still waits for its trigger price, it starts there, and then trades. */
const moveSpotGrid = (bot: ExchangeOrder, move: Move): ChangedFields | undefined => {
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
const moveFuturesGrid = (bot: ExchangeOrder, data: Data, move: Move): ChangedFields | undefined => {
  const grid = convertFuturesGrid(data, bot);
  if (!grid.isConditionAndNotTriggered)
    return isKnownState(data.status) ? tradeFuturesGrid(grid, data, move) : undefined;
  const opened = openedFuturesGrid(bot, grid, grid.condition, move.fees);
  const startedData = opened && { ...data, ...opened, ...startedState };
  const traded = startedData && moveFuturesGrid(bot, startedData, { ...move, latestPrice: grid.condition });
  return traded && { ...opened, ...startedState, ...traded };
};

/** Moves the running grids of a hedge, which has a long and a short one. */
const moveHedge = (bot: ExchangeOrder, move: Move): ChangedFields | undefined => {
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

const moveBot = (bot: ExchangeOrder, move: Move): ChangedFields | undefined => {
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
