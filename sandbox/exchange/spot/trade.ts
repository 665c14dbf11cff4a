import type { Pair } from '../../market/pairs';
import { house, type Ledger, type Purse } from '../ledger';
import { type Money, money, times } from '../money';

/** Of the value, paid in the quote coin. */
export const spotFee = { maker: money('0.0005'), taker: money('0.001') };

export interface Deal {
  side: 'buy' | 'sell';
  price: Money;
  amount: Money;
  /** In the quote coin, without the fee. */
  value: Money;
  fee: Money;
}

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
  { from, to = from, of }: { from: Purse; to?: Purse; of?: string },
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
