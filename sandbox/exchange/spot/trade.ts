import type { Pair } from '../../market/pairs';
import { house, type Ledger, type LedgerAccount } from '../ledger';
import { cut, type Money, money, over, times } from '../money';

/** Of the value, paid in the quote coin. */
export const spotFee = { maker: money('0.0005'), taker: money('0.001') };

/** What a purchase costs with its fee, to the last digit. */
export const withFee = (value: Money, rate = spotFee.maker): Money => value + times(value, rate);

/** How much a sum buys at a price, its fee included; no more than is wanted. */
export const boughtWith = (
  { amountDecimals }: Pair,
  spending: Money,
  price: Money,
  wanted?: Money,
  rate = spotFee.maker,
): Money => {
  if (wanted !== undefined && withFee(times(price, wanted), rate) <= spending) return wanted;
  // The smallest step is added to the price, so that rounding never buys more than can be paid.
  return spending > 0n ? cut(over(spending, withFee(price, rate) + 1n), amountDecimals) : 0n;
};

export interface Deal {
  side: 'buy' | 'sell';
  price: Money;
  amount: Money;
  /** In the quote coin, without the fee. */
  value: Money;
  fee: Money;
}

/** What a sale has brought for each of its coins, after the fee. */
export const broughtBy = ({ value, fee, amount }: Deal): Money => over(value - fee, amount);

/** Swaps coins with the house at a price, out of one purse and into another. */
export const trade = (
  ledger: Ledger,
  pair: Pair,
  {
    side,
    price,
    amount,
    rate = spotFee.maker,
  }: { side: Deal['side']; price: Money; amount: Money; rate?: Money },
  { from, to = from, of }: { from: LedgerAccount; to?: LedgerAccount; of?: string },
): Deal => {
  const value = times(price, amount);
  const fee = times(value, rate);
  if (side === 'buy') {
    ledger.move(from, house, pair.quote, value, 'trade', of);
    ledger.move(from, house, pair.quote, fee, 'fee', of);
    ledger.move(house, to, pair.base, amount, 'trade', of);
  } else {
    ledger.move(from, house, pair.base, amount, 'trade', of);
    ledger.move(house, to, pair.quote, value, 'trade', of);
    ledger.move(to, house, pair.quote, fee, 'fee', of);
  }
  return { side, price, amount, value, fee };
};
