import { loanOf } from '@/bot/card/presentations/loanGrids';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { calculation, type PayoutAmount } from './fundsCalculation';

// Some spot grids trade with a borrowed coin. In their records, `baseAmount` and `quoteAmount` are the balances with the borrowed
// coins, `latestBaseAmount` and `latestQuoteAmount` those without them.

/** Debt including interest: the difference between the two balances of the borrowed coin. */
export const debtOf = (bot: ExchangeOrder): PayoutAmount | undefined => {
  const [loan, grid] = [loanOf(bot), gridOf(bot)];
  if (!loan || !grid) return undefined;
  const amountDue =
    loan.coin === bot.base
      ? grid.baseAmount - grid.latestBaseAmount
      : grid.quoteAmount - grid.latestQuoteAmount;
  return { coin: loan.coin, amount: amountDue };
};

/**
 * What remains of a grid after repaying its loan. Its own balance of the borrowed coin is negative if it holds less than it owes. It
 * then exchanges the other coin for the missing amount.
 */
export const gridWithLoan = calculation((bot: SpotGridBot, { price, spotFee }) => {
  const { latestBaseAmount: ownBase, latestQuoteAmount: ownQuote } = gridOf(bot);
  if (ownBase < 0) {
    // Buys the missing coins, and pays the fee in addition.
    const cost = -ownBase * price;
    return { base: 0, quote: ownQuote - cost * (1 + spotFee), fee: cost * spotFee };
  }
  if (ownQuote >= 0) return { base: ownBase, quote: ownQuote };
  // Sells coins for the missing amount and the fee, which is deducted from the proceeds.
  const soldValue = -ownQuote / (1 - spotFee);
  return { base: ownBase - soldValue / price, quote: 0, fee: soldValue * spotFee };
});
