import type { DualProduct } from '@/earn/dual/terms';

// Which products a form offers, and which of them it proposes.

/** Of the nearest strike, at most so many. */
export const LEVEL1COUNT = 3;
/** So many before the other side of the price gets its turn. */
export const ESGOODCOUNT = 4;
/** So many in all. */
export const ESLISTCOUNT = 5;

type Strike = Pick<DualProduct, 'product_id' | 'strike'>;

/** The nearest strike, among those that are as good as the price in mind: a bot goes on at the strike that it begins with. */
const nearest =
  (isAsGood: (strike: number, price: number) => boolean) =>
  (products: readonly Strike[], price: string | number): string | undefined => {
    const distance = ({ strike }: Strike) => Math.abs(Number(strike) - Number(price));
    const [first] = products
      .filter(({ strike }) => isAsGood(Number(strike), Number(price)))
      .toSorted((a, b) => distance(a) - distance(b));
    return first?.product_id;
  };

/** To buy: never above the price. */
export const selectDefaultProducts = nearest((strike, price) => strike <= price);
/** To sell: never below it. */
export const selectDefaultTakeProfitProducts = nearest((strike, price) => strike >= price);
