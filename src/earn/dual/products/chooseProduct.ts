import type { DualProduct } from '@/earn/dual/terms';

// Limits and the default selection for the products that a form offers.

/** Maximum number of products that share the nearest strike price. */
export const LEVEL1COUNT = 3;
/** Maximum number of products whose strike is at least as good as the price, if there are also worse ones. */
export const ESGOODCOUNT = 4;
/** Maximum number of products in total. */
export const ESLISTCOUNT = 5;

type Strike = Pick<DualProduct, 'product_id' | 'strike'>;

/**
 * Returns the id of the product with the nearest strike price that is at least as good as the target price. Nearer but worse ones
 * are ignored, as a bot keeps the strike it starts with.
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
