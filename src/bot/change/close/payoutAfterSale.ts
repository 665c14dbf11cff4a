import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { isPropTraded } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type ExpectedPayout, payoutOf, type Rates, type RemainingFunds } from './fundsCalculation';
import { amountDueInQuote } from './profitCoin';

// Payout of a bot that exchanges everything for a single coin when it closes. Its remaining funds are already without `closingFee`,
// which only counts for the displayed fee and for the leader's share.

/** Sells all coins for the quote coin, and with `TO_USDT`, all of that for dollars. */
export const payoutAfterSale = (
  bot: ExchangeOrder,
  { base = 0, quote, coinsValue = 0, fee: closingFee = 0 }: RemainingFunds,
  rates: Rates,
  closeMode: BotOrderCloseModel,
): ExpectedPayout => {
  const paysDollars = closeMode === BotOrderCloseModel.TO_USDT;
  // If there are no coins to sell, the price and the fee rate can be unknown (`NaN`).
  const soldValue = (base === 0 ? 0 : base * rates.price) + coinsValue;
  const saleFee = soldValue === 0 ? 0 : soldValue * rates.spotFee;
  const quoteAfterSale = quote + soldValue - saleFee;
  const dollarSaleFee = paysDollars ? quoteAfterSale * rates.spotFee : 0;
  const fee = closingFee + saleFee + dollarSaleFee;
  // The exchange keeps the funds.
  if (isPropTraded(bot)) return { sums: [], fee };
  const leaderShare = amountDueInQuote(bot, fee, rates);
  const result = quoteAfterSale - dollarSaleFee - leaderShare;
  const payout = paysDollars ? payoutOf('USDT', result * rates.dollarPrice) : payoutOf(bot.quote, result);
  return { sums: [payout], fee };
};

/** Buys base coins with all quote coins. */
export const payoutInBaseCoin = (
  bot: ExchangeOrder,
  { base = 0, quote, fee: closingFee = 0 }: RemainingFunds,
  rates: Rates,
): ExpectedPayout => {
  const { price, spotFee } = rates;
  // The fee is paid from the same money: with a rate of 0.1%, 1,001 USDT buy coins for 1,000.
  const boughtValue = quote / (1 + spotFee);
  const fee = closingFee + quote - boughtValue;
  const leaderShare = amountDueInQuote(bot, fee, rates);
  const boughtCoins = (boughtValue - leaderShare) / price;
  return { sums: [payoutOf(bot.base, base + boughtCoins)], fee };
};
