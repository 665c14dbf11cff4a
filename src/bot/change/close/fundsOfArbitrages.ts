import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { calculation } from './fundsCalculation';

// What remains of an arbitrage bot's funds if it closes now. These bots hold a coin, and are short in the same amount of its
// perpetual, which servers call "swap". They earn the funding that longs pay to shorts.
//
// `coinsValue` is the value of the coins, and `quote` the rest, both in the quote coin. The `fee` for closing the perpetual is
// already deducted.

/**
 * For example, the bot has bought 1 coin at 100, and is short at 101 with a margin of 50. At a price of 110, its unrealized profit
 * is 1: the coin has gained 10, so the perpetual has lost 9. The bot has a coin worth 110, and 50 − 9 = 41, less the fee.
 */
export const arbitrage = calculation(({ exchangeFSAOrder: record }: BotOf<'fsa'>, { price, futuresFee }) => {
  const { spotPosition, spotOpenPrice, swapPosition, swapOpenPrice, unRealizedProfit } = record;
  const coinsValue = spotPosition * price;
  const coinsProfit = coinsValue - spotPosition * spotOpenPrice;
  const swapProfit = unRealizedProfit - coinsProfit;
  // In the example, −1 × 101 − 9 = −110. Negative, as the position is short.
  const swapValue = swapPosition * swapOpenPrice + swapProfit;
  const fee = Math.abs(swapValue) * futuresFee;
  // Despite its name, this is the current margin, without the unrealized profit.
  const { swapInitMargin: margin } = record;
  return { coinsValue, quote: margin + swapProfit - fee, fee };
});

/**
 * The coins are also the margin, so funding is paid in coins. The bot has sold some of these. For example, it is worth 1,000, has
 * sold funding for 30, and the user has withdrawn 10 of that. It then has 20, and coins for 980, less the fee.
 */
export const coinMarginedArbitrage = calculation((bot: BotOf<'cm_fsa'>, { futuresFee }) => {
  const { realizedFundingFeeValue: soldFunding, spotPosition, spotOpenPrice } = bot.exchangeCMFSAOrder;
  const totals = totalsOf(bot);
  const quote = soldFunding - (totals?.withdrawnProfit ?? 0);
  // Coin-margined contracts have a fixed dollar value. Closing them costs a fee for that value, whatever the current price.
  const fee = spotPosition * spotOpenPrice * futuresFee;
  return { quote, coinsValue: remainingValueOf(totals) - quote - fee, fee };
});

/**
 * Has its investment and profit in the base coin. Leaves out profit from price differences, whose estimate the closing sheet shows
 * separately.
 */
export const reverseArbitrage = calculation(
  ({ exchangeReverseFSAOrder: record }: BotOf<'reverse_fsa'>) => {
    const { investment, profit: funding, accumulatedFee } = record;
    // The fees paid so far are a negative amount.
    return { base: investment + funding + accumulatedFee, quote: 0 };
  },
  { keepsCoins: true },
);
