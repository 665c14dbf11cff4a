/*
 * Turns the grid record of a bot into the total, figures and tips of its card. The record can
 * stand under one of several names, and `gridOf` picks the first that is filled. Total and figures
 * then read it through `earningGridOf`, which adds what was taken out, while the tips go by the
 * plain record. Without a record there is no total, and figures and tips are empty lists.
 */
import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { BotFace, Tip } from '@/bot/card/BotFace';
import { coinName, gain, latest, money, num, price, said } from '@/bot/card/figureTexts';
import { isPaused, isTrading, isWaiting, yearly } from '@/bot/card/life';
import { stuckTips } from '@/bot/card/stuck';
import { pausedTip, waitingTip } from '@/bot/card/tips';
import type * as spotGrids from '@/trade_api/kinds/spotGrids';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { GridOrder } from '@/trade_api/orders/kinds/spotGrids';
import { takenOutOf, withTakenOut } from '@/trade_api/profit/takenOut';

/**
 * Distributes over a union: members with `records` give the keys of that, the others give `never`
 * and drop out.
 */
type NameIn<Each> = Each extends { records: infer Records } ? keyof Records : never;
type GridName = NameIn<(typeof spotGrids)[keyof typeof spotGrids]>;
/** Where the spot grids have their records. A forgotten one does not compile. */
const records: Record<GridName, true> = {
  exchangeGridV5Order: true,
  exchangeGridV4Order: true,
  exchangeGridV3Order: true,
  exchangeIGOrder: true,
  exchangeGridOrder: true,
  exchangeGridClassicOrder: true,
  exchangeGridProOrder: true,
  exchangeShortGridOrder: true,
  exchangeLoanGridOrder: true,
  exchangeLeverageGridOrder: true,
  exchangeLeverageShortGridOrder: true,
  exchangeFutureGridOrder: true,
};
/**
 * `Object.keys` keeps the order written above, so that order decides which record wins if a bot
 * has several.
 */
const names = Object.keys(records) as GridName[];

export const gridOf = (bot: ExchangeOrder): GridOrder | undefined => {
  const name = names.find((one) => bot[one]);
  return name && bot[name];
};

/** With all that it has ever earned. */
const earningGridOf = (bot: ExchangeOrder): GridOrder | undefined => {
  const grid = gridOf(bot);
  return grid && withTakenOut(grid, takenOutOf(bot));
};

/** Older grids can count in the base coin. */
const coinOf = (bot: ExchangeOrder, { earnCoin }: GridOrder) =>
  earnCoin === bot.base ? bot.base : bot.quote;

/** The limit that the price has passed, so that a grid doesn't begin; nothing while the price is within it. */
export const passedLimitOf = (
  { openPositionBuyLimit: most, openPositionSellLimit: least, trend }: GridOrder,
  now: number,
): number | undefined => {
  // A buy limit of 0 counts as none. With a limit of 100, a price of 105 returns 100, while
  // exactly 100 is still within.
  if (trend === 'long' && most > 0 && now > most) return most;
  // A price of 0 must not count here, or it would seem to have fallen below every sell limit.
  return trend === 'short' && now > 0 && now < least ? least : undefined;
};

const openingTip = (grid: GridOrder): Tip[] => {
  const limit = passedLimitOf(grid, grid.latestPrice);
  return limit
    ? [
        {
          level: 'warning',
          text: $st('bot_card_opening_limit', { limit: num(limit) }),
          action: 'quicken',
        },
      ]
    : [];
};

const rangeTip = (bot: ExchangeOrder, { latestPrice, low, high }: GridOrder): Tip[] => {
  // Without a price, 0 would be below any positive `low` and warn for no reason.
  if (!latestPrice) return [];
  if (latestPrice < low)
    return [
      { level: 'warning', text: $st('bot_card_below_range', { coin: coinName(bot.base) }), action: 'adjust' },
    ];
  // A `high` of 0 means that the range has no upper end, which the figures show as a text instead
  // of a number.
  if (high > 0 && latestPrice > high)
    return [
      {
        level: 'warning',
        text: $st('bot_card_above_range', { coin: coinName(bot.quote) }),
        action: 'adjust',
      },
    ];
  return [];
};

export const spotGrid: BotFace = {
  total: (bot) => {
    const grid = earningGridOf(bot);
    if (!grid) return undefined;
    // Without a price the total is left undefined rather than shown as a number.
    const total = grid.latestPrice > 0 ? grid.totalProfit : undefined;
    return gain($st('bot_card_total'), total, coinOf(bot, grid), grid.totalProfitPercent);
  },
  figures: (bot) => {
    const grid = earningGridOf(bot);
    if (!grid) return [];
    const coin = coinOf(bot, grid);
    // `loanGrid` takes the first two entries by position and puts its own after them, so
    // investment and grid profit must stay in front.
    return [
      money($st('bot_card_invested'), grid.totalCost, coin),
      gain($st('bot_card_grid_profit'), grid.gridProfit, coin),
      yearly(bot, grid.gridProfitPercent),
      price($st('bot_card_low'), grid.low),
      said($st('bot_card_high'), grid.high > 0 ? num(grid.high) : $st('bot_card_no_end')),
      latest(bot, grid.latestPrice),
      gain($st('bot_card_floating'), grid.latestPrice > 0 ? grid.unRealizedProfit : undefined, coin),
      said($st('bot_card_trades'), num(grid.trx_history)),
      said($st('bot_card_trades_day'), num(grid.trx_24h)),
    ];
  },
  tips: (bot) => {
    const grid = gridOf(bot);
    if (!grid) return [];
    // The first match wins: a grid that waits for its trigger gets just that tip, even with the
    // price outside its range.
    if (isWaiting(bot)) return [waitingTip(grid.condition, 'trigger')];
    if (isPaused(bot)) return [pausedTip()];
    if (bot.innerStatus === OrderInnerStatus.openPosition) return [...openingTip(grid), ...stuckTips(bot)];
    return isTrading(bot) ? rangeTip(bot, grid) : stuckTips(bot);
  },
  tags: undefined,
  listFigures: undefined,
  hasCurve: false,
  next: undefined,
};
/** Today's, whose service draws its way. */
export const curvedGrid: BotFace = { ...spotGrid, hasCurve: true };
