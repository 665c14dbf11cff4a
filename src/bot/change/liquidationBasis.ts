import { botData } from '@/bot/card/botState';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { toOptionalText } from '@/network/answer/fields';

/** Range that the user has chosen. Undefined if the range follows the price, so that the user can't change it. */
export const fixedRangeOf = (bot: ExchangeOrder, grid: Pick<FuturesGridOrder, 'low' | 'high' | 'number'>) =>
  isPositive(toOptionalText(botData(bot).moving_trailing_up_param))
    ? undefined
    : [grid.low, grid.high, grid.number];

const basisOfGrid = (grid: FuturesGridOrder) => ({
  leverage: grid.leverage,
  investment: grid.quote_investment,
  margin: grid.extra_margin,
  withdrawnProfit: grid.profitWithdrawn,
});

/**
 * What the displayed liquidation prices of a bot are based on, for preconditions. Only changes by the user count: the size of the
 * position, which also changes with each trade of the bot, is represented by the investment and the range.
 */
export const liquidationBasisOf = (bot: ExchangeOrder) => {
  const {
    exchangeGridV4FuturesOrder: grid,
    exchangeGridV4FuturesHedgeGridOrder: hedge,
    exchangeFSAOrder: arbitrage,
    exchangeFSTOrder: smartTrade,
    exchangeMTGFuturesOrder: futuresMartingale,
    exchangeMTGOrder: martingale,
  } = bot;
  return {
    grid: grid && { ...basisOfGrid(grid), range: fixedRangeOf(bot, grid) },
    hedge: hedge && {
      margin: hedge.extra_margin,
      // Both grids share their margin, so closing one of them changes the liquidation price of the other.
      sides: [hedge.long, hedge.short].map(
        (side) => side && { ...basisOfGrid(side), isRunning: side.isRunning },
      ),
    },
    arbitrage: arbitrage && {
      investment: arbitrage.investment,
      // Also changes with each funding payment, several hours apart.
      margin: arbitrage.swapInitMargin,
    },
    smartTrade: smartTrade && {
      investment: smartTrade.quote_invest,
      margin: [smartTrade.transfer_in, smartTrade.transfer_out],
    },
    // Futures martingales have both records. The investment includes the margin.
    martingale: futuresMartingale && martingale?.totalInvest,
  };
};
