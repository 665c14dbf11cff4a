import type { DualProduct } from '../terms';

// Which products a form offers, and which of them it proposes.

/** Of the nearest strike, at most so many. */
export const LEVEL1COUNT = 3;
/** So many before the other side of the price gets its turn. */
export const ESGOODCOUNT = 4;
/** So many in all. */
export const ESLISTCOUNT = 5;

type Strike = Pick<DualProduct, 'product_id' | 'strike'>;

/** The product of a strike, or of the nearest one; of two that are equally near, `isBetter` tells. */
const nearest =
  (isBetter: (strike: number, than: number) => boolean) =>
  (products: readonly Strike[], strike: string | number): string | undefined => {
    const exact = products.find((product) => product.strike === strike);
    if (exact) return exact.product_id;
    const distance = (product: Strike) => Math.abs(Number(product.strike) - Number(strike));
    const [first, ...others] = products;
    return others.reduce((best, product) => {
      if (!best || distance(product) < distance(best)) return product;
      const isEqual = distance(product) === distance(best);
      return isEqual && isBetter(Number(product.strike), Number(best.strike)) ? product : best;
    }, first)?.product_id;
  };

export const selectDefaultProducts = nearest((strike, than) => strike < than);
export const selectDefaultTakeProfitProducts = nearest((strike, than) => strike > than);
