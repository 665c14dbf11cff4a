import { $st } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotFace';
import { gain, invested, price } from '@/bot/card/figureTexts';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { HedgeGridSide } from '@/trade_api/orders/kinds/futuresGrids';
import { worthOf } from '@/trade_api/profit/figures';
import { owedToLeader, sharedRow } from '../../copy/owedToLeader';

const sumOf = (values: Numeric[]) =>
  values.reduce<SafeDecimal>((sum, value) => sum.plus(value), new SafeDecimal(0)).toNumber();

const feeOf = ({ latestPrice, position }: HedgeGridSide, feeRate: Numeric) =>
  worthOf(position, new SafeDecimal(latestPrice).times(feeRate)).abs();

/** What closing a hedge, or one of its grids, comes to at the latest price. */
export const hedgeClosingRows = (bot: ExchangeOrder, feeRate: Numeric, side?: HedgeSide): Figure[] => {
  const { long, short } = bot.exchangeGridV4FuturesHedgeGridOrder ?? {};
  // One that has ended before has gained or lost for the bot, too.
  const grids = [long, short].flatMap((grid) =>
    grid && (side === undefined || grid.trend === side) ? [grid] : [],
  );
  const [only] = grids;
  // What has not begun has neither gained nor lost.
  if (only?.isRunning && grids.length === 1 && only.isConditionAndNotTriggered)
    return [
      invested(only.quote_investment, bot.quote),
      price($st('bot_grid_confirm_trigger'), only.condition, bot),
    ];
  const running = grids.filter(({ isRunning }) => isRunning);
  const fee = sumOf(running.map((grid) => feeOf(grid, feeRate)));
  const total = sumOf(grids.map((grid) => grid.totalProfit));
  const share = side === undefined ? owedToLeader(bot) : 0;
  return [
    gain($st('bot_card_total'), total, bot.quote),
    // The leader is thanked when the whole bot ends.
    ...(side === undefined ? sharedRow(bot) : []),
    gain($st('copy_bot_close_order_fee'), -fee, bot.quote),
    gain($st('hedge_close_after_fee'), total - fee - (share ?? Number.NaN), bot.quote),
  ];
};
