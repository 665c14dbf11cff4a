import type { DualProduct } from '@/earn/dual/terms';

// A dual investment buys or sells a coin at a fixed price, its strike price, if the market price has reached it at the end of the
// term. The user enters a target price, and the form offers a few products with strike prices near it. This file determines which of
// them is selected by default.

type Strike = Pick<DualProduct, 'product_id' | 'strike'>;

/**
 * Returns the id of the product with the nearest strike price that is at least as good as the target price. Worse ones are ignored,
 * even if they are nearer: for buying at 100, this selects a strike price of 95 rather than 101.
 */
const nearest =
  (isAsGood: (strike: number, price: number) => boolean) =>
  (products: readonly Strike[], price: string | number): string | undefined => {
    const distance = ({ strike }: Strike) => Math.abs(Number(strike) - Number(price));
    const [first] = products
      .filter(({ strike }) => isAsGood(Number(strike), Number(price)))
      .toSorted((a, b) => distance(a) - distance(b));
    return first?.product_id;
  };

/** Selects the default product for buying, and returns its id: the strike is never above the price. */
export const selectDefaultProducts = nearest((strike, price) => strike <= price);
/** Selects the default product for selling, and returns its id: the strike is never below the price. */
export const selectDefaultTakeProfitProducts = nearest((strike, price) => strike >= price);
