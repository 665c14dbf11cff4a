import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type ExpectedPayout, payoutOf, type Rates, type RemainingFunds } from './fundsCalculation';
import { amountDueInQuote } from './profitCoin';

// Payout of a bot that closes without selling its coins. If it copies the bot of another user (the leader), the amount due to the
// leader is taken from the quote coins first, then from the other coins.

/** For bots that trade a single pair. */
const payoutOfPair = (
  bot: ExchangeOrder,
  { base = 0, quote, fee = 0 }: RemainingFunds,
  rates: Rates,
): ExpectedPayout => {
  const amountDue = amountDueInQuote(bot, fee, rates);
  // For example, 30 are due, and the bot has 20 quote coins: the leader gets all of these, and base coins that are worth 10.
  const valueDueInBase = Math.max(0, amountDue - quote);
  // Without such a rest, the price can be unknown (`NaN`).
  const baseDue = valueDueInBase === 0 ? 0 : valueDueInBase / rates.price;
  return {
    sums: [
      ...(base !== 0 ? [payoutOf(bot.base, base - baseDue)] : []),
      ...(quote !== 0 ? [payoutOf(bot.quote, quote - amountDue)] : []),
    ],
    fee,
  };
};

/** For bots that hold further coins, whose amounts are in `coinBalances`. */
const payoutOfSeveralCoins = (
  bot: ExchangeOrder,
  { quote, coinBalances = [], fee = 0 }: RemainingFunds,
  rates: Rates,
): ExpectedPayout => {
  const unknownPayout = { sums: [], fee };
  // Only the value of the coins is known.
  if (coinBalances.length === 0) return unknownPayout;
  const amountDue = amountDueInQuote(bot, fee, rates);
  const valueDueInCoins = Math.max(0, amountDue - quote);
  // Only the server knows which coins the leader gets.
  if (valueDueInCoins !== 0) return unknownPayout;
  const remainingQuote = quote > amountDue ? [payoutOf(bot.quote, quote - amountDue)] : [];
  return { sums: [...coinBalances, ...remainingQuote], fee };
};

export const payoutInCoins = (bot: ExchangeOrder, funds: RemainingFunds, rates: Rates): ExpectedPayout => {
  const { coinsValue = 0 } = funds;
  return coinsValue === 0 ? payoutOfPair(bot, funds, rates) : payoutOfSeveralCoins(bot, funds, rates);
};
