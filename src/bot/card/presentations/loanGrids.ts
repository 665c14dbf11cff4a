import { $st } from '@/base/texts/translate';
import type { PresentationOf } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import { amountFigure, priceText, textFigure } from '@/bot/card/figureTexts';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { toNumberOrNaN } from '@/network/answer/fields';
import { leverageTag, trendTag } from './directionTags';
import { spotGrid } from './spotGrids';

/** Borrowed amount, `NaN` if the server omits it. Undefined for bots without a loan, or before they start. */
export const loanOf = (bot: ExchangeOrder): { amount: number; coin: string } | undefined => {
  const [amount, coin] = [toNumberOrNaN(botData(bot).loan_amount), gridOf(bot)?.loanCoin];
  return coin && amount !== 0 ? { amount, coin } : undefined;
};

/** Spot grids with borrowed funds. Their cards also show the liquidation price and the loan, below the grid profit. */
export const loanGrid: PresentationOf<'gridLoan' | 'gridLeverage' | 'gridLeverageShort'> = {
  ...spotGrid,
  tags: (bot) => {
    const grid = gridOf(bot);
    // The leverage of a loan grid only determines the size of its loan.
    const isLoan = bot.orderType === 'gridLoan';
    return [
      ...(grid.isTrendUnknown ? [] : [trendTag(grid.trend)]),
      ...(isLoan ? [] : [leverageTag(grid.leverage)]),
    ];
  },
  figures: (bot) => {
    const [invested, gridProfit, ...others] = spotGrid.figures(bot);
    if (!invested || !gridProfit) return [];
    // Bots that were closed or have not started yet have no liquidation price: "unknown" is shown as "--".
    const hasDebt = bot.isRunning && toNumberOrNaN(botData(bot).loan_amount) !== 0;
    const liquidation = hasDebt ? liquidationOfLoan(bot) : 'unknown';
    const loan = loanOf(bot);
    return [
      invested,
      gridProfit,
      textFigure(
        $st('bot_card_liquidation'),
        liquidationPriceText(liquidation, (at) => priceText(at, bot)),
      ),
      ...(loan ? [amountFigure($st('word_loan'), loan.amount, loan.coin)] : []),
      ...others,
    ];
  },
};
