import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { Figure, PresentationOf, Tip } from '@/bot/card/BotPresentation';
import { areFeesDeducted, isAwaitingTrigger, isPaused, isTrading } from '@/bot/card/botState';
import {
  investmentFigure,
  latestPriceFigure,
  otherProfitFigure,
  priceFigure,
  profitFigure,
  textFigure,
} from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { recordStep, restartStepTime, stuckTips } from '@/bot/card/stuck';
import { pausedTip, waitingTip } from '@/bot/card/tips';
import { yearlyGrid, yearlyTotal } from '@/bot/card/yearlyFigures';
import { hasDollarValue, profitInDollars, profitPartsInDollars } from '@/bot/detail/dollarProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { latestPrice as streamedPrice } from '@/market/ticker/latestPrice';

type SpotGridPresentation = PresentationOf<SpotGridBot['orderType']>;

/** Infinity grids have no upper limit. */
const isInfinityGrid = (bot: ExchangeOrder) => bot.exchangeIGOrder !== undefined;

const dollarPrice = ({ quote }: ExchangeOrder) => streamedPrice({ base: quote, quote: 'USDT' });

/** Profit in dollars, for grids that calculate it in another coin, such as ETH/BTC. Empty for all others. */
const dollarProfitFigure = (bot: ExchangeOrder): Figure[] => {
  if (!hasDollarValue(bot)) return [];
  const meaning = `${$st('grid_v4_pnl_by_u_des_1')}\n\n${$st('grid_v4_pnl_by_u_des_2')}`;
  return [
    {
      ...profitFigure($st('gird_pnl_by_USDT'), profitInDollars(bot, dollarPrice(bot))?.profit, 'USDT'),
      meaning,
    },
  ];
};

/**
 * The user can set a price limit for the initial trade of a grid. Returns the limit if the grid can't start because of it: the
 * price is too high for buying, or too low for selling.
 */
const awaitedLimitOf = (bot: ExchangeOrder, currentPrice?: number): number | undefined => {
  const grid = gridOf(bot);
  if (!grid || !currentPrice) return undefined;
  // Each grid has at most one of the limits, and 0 for the other one.
  const { openPositionBuyLimit: maxBuyPrice, openPositionSellLimit: minSellPrice } = grid;
  if (maxBuyPrice > 0 && currentPrice > maxBuyPrice) return maxBuyPrice;
  return currentPrice < minSellPrice ? minSellPrice : undefined;
};

/** The grid is opening, and waits for the user's price limit. Also true while the price is unknown, as it may be waiting then. */
const canBeAwaitingLimit = (bot: ExchangeOrder, { latestPrice }: GridOrder): boolean => {
  if (bot.innerStatus !== OrderInnerStatus.openPosition) return false;
  return !latestPrice || Boolean(awaitedLimitOf(bot, latestPrice));
};

/**
 * The limit that keeps a grid from starting, for a warning that offers to start the grid anyway. Undefined for leveraged tokens,
 * whose price moves too fast for a useful warning.
 */
export const limitToWarnOf = (bot: ExchangeOrder, currentPrice?: number) =>
  bot.isLeverage ? undefined : awaitedLimitOf(bot, currentPrice);

const openingTip = (bot: ExchangeOrder): Tip[] => {
  const limit = limitToWarnOf(bot, gridOf(bot)?.latestPrice);
  return limit
    ? [
        {
          level: 'warning',
          text: $st('bot_card_opening_limit', { limit: $num(limit) }),
          // Skips the limit: the grid starts now, with a maximum slippage.
          action: 'quicken',
        },
      ]
    : [];
};

const rangeTip = (bot: ExchangeOrder, { latestPrice, low, high }: GridOrder): Tip[] => {
  if (!latestPrice) return [];
  if (latestPrice < low)
    return [{ level: 'warning', text: $st('hedge_grid_futures_order_out_range_low'), action: 'adjust' }];
  // Infinity grids have 0 as their upper limit. Moving ranges follow the price upwards.
  if (high > 0 && latestPrice > high && !gridSinceV3(bot)?.movingOpened)
    return [{ level: 'warning', text: $st('hedge_grid_futures_order_out_range_high'), action: 'adjust' }];
  return [];
};

/** Card of a spot grid: its values, and a tip about its state. `BotPresentation` explains the fields. */
export const spotGrid: SpotGridPresentation = {
  figures: (bot, inDollars) => {
    const grid = gridOf(bot);
    const coin = inDollars ? 'USDT' : gridCoinOf(bot, grid);
    const parts = inDollars
      ? profitPartsInDollars(bot, dollarPrice(bot))
      : { invested: grid.totalCost, gridProfit: grid.gridProfit, floating: grid.unRealizedProfit };
    // List cards show only the first six. `loanGrids` expects the investment first and the grid profit second.
    return [
      investmentFigure(parts.invested, coin),
      {
        ...profitFigure($st('bot_card_grid_profit'), parts.gridProfit, coin),
        meaning: areFeesDeducted(bot) ? $st('bot_card_grid_profit_text') : undefined,
      },
      yearlyGrid(bot, grid.gridProfitPercent),
      ...(inDollars ? [] : yearlyTotal(bot, grid.totalProfitPercent)),
      ...(areRangesHidden(bot)
        ? [textFigure($st('bot_grid_confirm_range'), $st('share_grid_prviacy_option'))]
        : [
            { ...priceFigure($st('bot_card_low'), grid.low, bot), about: 'low' as const },
            {
              ...(isInfinityGrid(bot)
                ? textFigure($st('bot_card_high'), $st('bot_card_no_end'))
                : priceFigure($st('bot_card_high'), grid.high, bot)),
              about: 'high' as const,
            },
          ]),
      latestPriceFigure(bot, grid.latestPrice),
      {
        ...otherProfitFigure(bot, parts.floating, coin),
        meaning: bot.isRunning ? $st('bot_card_floating_text') : undefined,
      },
      ...(inDollars ? [] : dollarProfitFigure(bot)),
      textFigure($st('bot_card_trades'), $num(grid.trx_history)),
      // The record of an ended bot keeps the count of its last day.
      ...(bot.isRunning ? [textFigure($st('bot_card_trades_day'), $num(grid.trx_24h))] : []),
    ];
  },
  tips: (bot) => {
    const grid = gridOf(bot);
    // `stuckTips` below warns if a step takes too long. To notice when a step begins, it needs a record of each update.
    recordStep(bot);
    if (isAwaitingTrigger(bot))
      return [waitingTip(grid.condition, bot, { action: 'trigger', direction: grid.conditionDirection })];
    if (isPaused(bot)) return [pausedTip()];
    if (canBeAwaitingLimit(bot, grid)) {
      // The user has chosen to wait, so this time doesn't count for `stuckTips`.
      restartStepTime(bot);
      return openingTip(bot);
    }
    return isTrading(bot) ? rangeTip(bot, grid) : stuckTips(bot);
  },
  closingTips: stuckTips,
  tags: undefined,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};
/** Newer grids, for which the server has a profit chart. */
export const gridWithChart: SpotGridPresentation = { ...spotGrid, hasChart: true };
