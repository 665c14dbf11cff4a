import type { DCAutoSubOrderType } from '../bot/autoTerms';
import type { Inputs } from '../strategies/fields';
import { priceAway, reaches } from '../strategies/rules';
import { strategies } from '../strategies/strategies';
import { DualCoinType, type DualProduct } from '../terms';
import { ESLISTCOUNT } from './chooseProduct';
import { pickClosestProducts } from './pickClosest';
import { filterFixPriceProducts, filterTakeProfiteProducts } from './selectProducts';

interface Offer {
  /** At most five. */
  shown: readonly DualProduct[];
  /** The id of the one that does best what the user has in mind, where one does. */
  proposed?: string;
}

interface Wish {
  kind: DCAutoSubOrderType;
  side: DualCoinType;
  inputs: Inputs;
  /** The market's, where it is known. */
  price: string | undefined;
}

/** Those around a price, and the nearest strike that is as good. */
const around = (price: string, { side, inputs }: Wish, products: readonly DualProduct[]): Offer => {
  const select = side === DualCoinType.base ? filterTakeProfiteProducts : filterFixPriceProducts;
  const [shown = [], proposed] = select(products, inputs.lowestRate, price, inputs.longestPeriod);
  return { shown, proposed };
};

/** With which products a new bot can begin, out of those that were found for it, the best first. */
export const offeredProducts = (wish: Wish, products: readonly DualProduct[]): Offer => {
  const { kind, side, inputs, price } = wish;
  const { isCycle, fits } = strategies[kind];
  // Others at least come near: their strike becomes the price of the bot.
  if (kind === 'price_limit') return around(inputs.price ?? '', wish, products);
  const fitting = products.filter((product) => fits(product, inputs, price));
  if (isCycle) return { shown: fitting.slice(0, ESLISTCOUNT), proposed: fitting[0]?.product_id };
  if (kind === 'price_limit_market_bound')
    return price === undefined
      ? { shown: [] }
      : around(priceAway(side, inputs.distance || '0', price), wish, fitting);
  // Each comes closer to the aim than those before it.
  const closest = pickClosestProducts(kind, fitting, inputs, price).toReversed();
  const isAsGood = (product: DualProduct) =>
    kind === 'target_return'
      ? Number(product.annualizedRate) * 100 >= Number(inputs.rate)
      : price !== undefined && reaches(product, priceAway(side, inputs.distance || '0', price), price);
  const best = closest.find(isAsGood) ?? closest[0];
  if (!best) return { shown: [] };
  const others = closest.filter((product) => product !== best);
  return { shown: [best, ...others].slice(0, ESLISTCOUNT), proposed: best.product_id };
};
