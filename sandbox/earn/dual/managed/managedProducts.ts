// Lists the simulated managed products.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { type Money, money } from '../../../exchange/money';

/** An investment that the exchange or a third party manages for the user. */
export interface ManagedProduct {
  product_id: string;
  /** Pair of the product, with `currency` as quote coin. Either of the two can be the invested coin. */
  base: string;
  currency: string;
  /** Invested coin. */
  coin: string;
  /** Annual yield as a fraction. */
  apr: string;
  minAmount: Money;
  maxAmount: Money;
  /** Managed by a third party. */
  isEntrusted: boolean;
}

const createProduct = (
  product_id: string,
  [base, coin]: [string, string],
  apr: string,
  [min, max]: [string, string],
  isEntrusted = false,
): ManagedProduct => ({
  product_id,
  base,
  currency: 'USDT',
  coin,
  apr,
  minAmount: money(min),
  maxAmount: money(max),
  isEntrusted,
});

// The first brackets contain the product's base coin and the invested coin, not a pair: the quote coin is always USDT.
export const managedProducts: readonly ManagedProduct[] = [
  createProduct('managed-btc', ['BTC', 'USDT'], '0.085', ['100', '100000']),
  createProduct('managed-eth', ['ETH', 'ETH'], '0.046', ['0.05', '50']),
  createProduct('entrusted-btc', ['BTC', 'BTC'], '0.038', ['0.005', '5'], true),
  createProduct('entrusted-eth', ['ETH', 'USDT'], '0.092', ['500', '200000'], true),
];

export const managedProductOf = (id: unknown): ManagedProduct => {
  const product = managedProducts.find(({ product_id }) => product_id === id);
  if (!product) throw new RejectedRequestError(40600100, 'this product is no longer offered');
  return product;
};
