// Simulates trades on the spot market.

import type { Pair } from '../../market/pairs';
import { houseAccount, type Ledger, type LedgerAccount } from '../ledger';
import { divide, type Money, money, multiply, roundDown } from '../money';

/**
 * Shares of the order value, paid in the quote coin. Market orders pay the taker rate. Bots always pay the maker rate, which is
 * the default of the functions below.
 */
export const spotFee = { maker: money('0.0005'), taker: money('0.001') };

/** Exact value including the fee. */
export const withFee = (value: Money, rate = spotFee.maker): Money => value + multiply(value, rate);

/** The amount that can be bought for a value including the fee, at most `maxAmount`. */
export const affordableAmount = (
  { amountDecimals }: Pair,
  spending: Money,
  price: Money,
  maxAmount?: Money,
  rate = spotFee.maker,
): Money => {
  if (maxAmount !== undefined && withFee(multiply(price, maxAmount), rate) <= spending) return maxAmount;
  // One unit is added to the price, so that rounding never results in more than the value covers.
  return spending > 0n ? roundDown(divide(spending, withFee(price, rate) + 1n), amountDecimals) : 0n;
};

export interface Deal {
  side: 'buy' | 'sell';
  price: Money;
  amount: Money;
  /** In the quote coin, without the fee. */
  value: Money;
  /** In the quote coin, except for trades with `isFeeInBase`. */
  fee: Money;
}

/** Quote coins received for each sold coin, after the fee. */
export const proceedsPerCoin = ({ value, fee, amount }: Deal): Money => divide(value - fee, amount);

/**
 * Exchanges coins with the house at a price. `from` pays, and `to` receives the result. `of` is the id of the order or bot that
 * the ledger's entries belong to. `isFeeInBase` deducts the fee of a purchase from the bought coins.
 */
export const trade = (
  ledger: Ledger,
  pair: Pair,
  {
    side,
    price,
    amount,
    rate = spotFee.maker,
    isFeeInBase = false,
  }: { side: Deal['side']; price: Money; amount: Money; rate?: Money; isFeeInBase?: boolean },
  { from, to = from, of }: { from: LedgerAccount; to?: LedgerAccount; of?: string },
): Deal => {
  const value = multiply(price, amount);
  // Fees in the base coin are rounded up, so that everything that is left can be sold again.
  const fee = isFeeInBase
    ? amount - roundDown(amount - multiply(amount, rate), pair.amountDecimals)
    : multiply(value, rate);
  if (side === 'buy') {
    ledger.move(from, houseAccount, pair.quote, value, 'trade', of);
    if (!isFeeInBase) ledger.move(from, houseAccount, pair.quote, fee, 'fee', of);
    ledger.move(houseAccount, to, pair.base, amount, 'trade', of);
    if (isFeeInBase) ledger.move(to, houseAccount, pair.base, fee, 'fee', of);
  } else {
    ledger.move(from, houseAccount, pair.base, amount, 'trade', of);
    ledger.move(houseAccount, to, pair.quote, value, 'trade', of);
    ledger.move(to, houseAccount, pair.quote, fee, 'fee', of);
  }
  return { side, price, amount, value, fee };
};
