import { $st } from '@/base/texts/translate';
import type { BotFace } from '@/bot/card/BotFace';
import { money, priceText, said } from '@/bot/card/figureTexts';
import { botData } from '@/bot/card/life';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrNaN } from '@/network/answer/fields';
import { leverageTag, trendTag } from './futuresGrids';
import { gridOf, spotGrid } from './spotGrids';

/** What a bot has borrowed, no number where that isn't told; nothing for those without a loan, or before it has begun. */
export const loanOf = (bot: ExchangeOrder): { amount: number; coin: string } | undefined => {
  const [amount, coin] = [toNumberOrNaN(botData(bot).loan_amount), gridOf(bot)?.loanCoin];
  return coin && amount !== 0 ? { amount, coin } : undefined;
};

/** A spot grid that trades with borrowed money: where that ends it, and how much it is, matter more than its last trades. */
export const loanGrid: BotFace = {
  ...spotGrid,
  tags: (bot) => {
    const grid = gridOf(bot);
    if (!grid) return [];
    // The leverage of a loan grid only says how large its loan is.
    const isLoan = bot.exchangeLoanGridOrder !== undefined;
    return [trendTag(grid.trend), ...(isLoan ? [] : [leverageTag(grid.leverage)])];
  },
  figures: (bot) => {
    const [invested, profit, ...others] = spotGrid.figures(bot);
    if (!invested || !profit) return [];
    const last = bot.isRunning ? liquidationOfLoan(bot) : 'unknown';
    const loan = loanOf(bot);
    return [
      invested,
      profit,
      said(
        $st('bot_card_liquidation'),
        liquidationPriceText(last, (at) => priceText(at, bot)),
      ),
      ...(loan ? [money($st('word_loan'), loan.amount, loan.coin)] : []),
      ...others,
    ];
  },
};
