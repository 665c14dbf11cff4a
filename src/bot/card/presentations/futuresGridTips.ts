import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Tip } from '@/bot/card/BotPresentation';
import { botData, isAwaitingTrigger, isPaused, isTrading } from '@/bot/card/botState';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { pausedTip, waitingTip } from '@/bot/card/tips';
import { isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import { isPositive } from '@/bot/isPositive';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/gridFields';
import { GridFuturesTPSLCloseOrderType } from '@/bot/terms';
import { coinName } from '@/market/pair/coinName';
import { displayedLatestPrice } from './futuresGridFigures';

// Coin-margined grids trade dollars at a price in the coin, but the app displays the usual price of the coin: 1 ÷ the traded one.
// Fields that end in `ForUI` or `_for_ui` contain such displayed values. Other grids have the same values in both.

/** Planned additions of funds, which wait for their trigger prices. */
const additionTips = ({ invest_in_triggers }: FuturesGridOrder): Tip[] =>
  invest_in_triggers.map(({ condition_for_ui: triggerPrice }) => ({
    level: 'hint',
    text: $st('bot_card_adds_at', { price: $num(triggerPrice) }),
    action: 'callOffAddition',
  }));

const triggerTips = (grid: FuturesGridOrder): Tip[] => [
  ...additionTips(grid),
  ...grid.invest_out_triggers.map(({ condition_for_ui: triggerPrice }): Tip => ({
    level: 'hint',
    text: $st('bot_card_reduces_at', { price: $num(triggerPrice) }),
    action: 'callOffReduction',
  })),
];

/** Tip while a reached stop is closing the position. Contains the limit price of the closing order, if it has one. */
export const pendingStopTip = ({ msg, base, quote }: ExchangeOrder, grid: FuturesGridOrder): Tip => {
  const values = {
    closeAmount: $num(grid.closed_base_amount),
    amount: $num(Math.abs(grid.position)),
    // Amounts refer to the traded pair, prices to the displayed one.
    base: coinName(base),
    quote: coinName(grid.symbolForUI?.quote ?? quote),
  };
  // Neutral grids also have a stop-loss above their range.
  const { market, limitHigh } = GridFuturesTPSLCloseOrderType;
  const isHigh = grid.close_order_type === limitHigh;
  const lossStopLimit = isHigh ? grid.loss_stop_limit_high_price_for_ui : grid.loss_stop_limit_price_for_ui;
  const profitStopLimit = grid.profit_stop_limit_price_for_ui;
  const textOf = () => {
    // The record of a market order can still have the limit price of an earlier setting.
    if (grid.close_order_type === market) return $st('bot_card_stop_reached');
    if (msg === 'profit_stop' && isPositive(profitStopLimit))
      return $st('grid_futures_limit_profit_stop_tip', { ...values, profitStopLimit: $num(profitStopLimit) });
    if (msg === 'loss_stop' && isPositive(lossStopLimit))
      return $st('grid_futures_limit_loss_stop_tip', { ...values, lossStopLimit: $num(lossStopLimit) });
    return $st('bot_card_stop_reached');
  };
  return { level: msg === 'loss_stop' ? 'warning' : 'hint', text: textOf(), action: 'close' };
};

/**
 * Whether the price has left the range, and the range will follow it, so that no tip is needed. The ranges of long grids only move
 * up, those of others only down. If they have a limit, they follow the price until it reaches the limit.
 */
const willRangeFollow = (bot: ExchangeOrder, grid: FuturesGridOrder, price: number): boolean => {
  const { trendForUI: trend, movingTopForUI: upperLimit, movingBottomForUI: lowerLimit } = grid;
  const movesWithoutLimit = hasMovingRange(botData(bot));
  if (trend === 'long') {
    const canMoveUp = upperLimit > 0 ? price < upperLimit : movesWithoutLimit;
    return price > Number(grid.highForUI) && canMoveUp;
  }
  const canMoveDown = lowerLimit > 0 ? price > lowerLimit : movesWithoutLimit;
  return price < Number(grid.lowForUI) && canMoveDown;
};

/** Tip if the price has left the range, and the range won't follow it. All kinds of grids share these texts, not only hedges. */
const rangeTip = (bot: ExchangeOrder, grid: FuturesGridOrder): Tip[] => {
  const currentPrice = displayedLatestPrice(grid);
  if (!currentPrice || areRangesHidden(bot) || willRangeFollow(bot, grid, currentPrice)) return [];
  if (currentPrice < Number(grid.lowForUI))
    return [{ level: 'warning', text: $st('hedge_grid_futures_order_out_range_low'), action: 'adjust' }];
  if (currentPrice > Number(grid.highForUI))
    return [{ level: 'warning', text: $st('hedge_grid_futures_order_out_range_high'), action: 'adjust' }];
  return [];
};

/** Tips for the current state of a futures grid, the most urgent first. */
export const futuresGridTips = (bot: BotOf<'future_grid_v4'>): Tip[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  if (bot.isRunning && grid.tpsl_close_pending) return [pendingStopTip(bot, grid)];
  if (isAwaitingTrigger(bot))
    return [
      waitingTip(Number(grid.conditionForUI), grid.symbolForUI ?? bot, {
        direction: grid.conditionDirectionForUI,
      }),
    ];
  // The server rejects reductions during a pause.
  if (isPaused(bot)) return [pausedTip(), ...additionTips(grid)];
  if (!isTrading(bot)) return [];
  // Fully hedged grids never trade, so it doesn't matter whether the price has left their range.
  if (isFullyHedgingByOrder(bot)) return triggerTips(grid);
  return [...rangeTip(bot, grid), ...triggerTips(grid)];
};
