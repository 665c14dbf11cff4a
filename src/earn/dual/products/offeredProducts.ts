import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { priceAway, reaches } from '@/earn/dual/strategies/rules';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { ESLISTCOUNT } from './chooseProduct';
import { pickClosestProducts } from './pickClosest';
import { filterFixPriceProducts, filterTakeProfiteProducts } from './selectProducts';

interface Offer {
  /** At most five. */
  shown: readonly DualProduct[];
  /** All others that fit, for who wants to choose from everything. */
  others: readonly DualProduct[];
  /** Whether a product lies on the far side of the user's price: it is shown to fill the list, and never proposed. */
  misses: (product: DualProduct) => boolean;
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

type Proposal = Omit<Offer, 'others' | 'misses'>;

/** Those around a price, and the nearest strike that is as good. */
const around = (price: string, { side, inputs }: Wish, products: readonly DualProduct[]): Proposal => {
  const select = side === DualCoinType.base ? filterTakeProfiteProducts : filterFixPriceProducts;
  const [shown = [], proposed] = select(products, inputs.lowestRate, price, inputs.longestPeriod);
  return { shown, proposed };
};

/** The few that come first. `fitting` is all that the bot could begin with. */
const proposalOf = (wish: Wish, fitting: readonly DualProduct[]): Proposal => {
  const { kind, side, inputs, price } = wish;
  if (kind === 'price_limit') return around(inputs.price ?? '', wish, fitting);
  const isByDistance = kind === 'price_limit_market_bound' || kind === 'price_limit_bound';
  // Without the market's price nobody here can tell which one is nearest: then the server's order holds, too.
  if (strategies[kind].isCycle || (isByDistance && price === undefined))
    return { shown: fitting.slice(0, ESLISTCOUNT), proposed: fitting[0]?.product_id };
  if (kind === 'price_limit_market_bound')
    return around(priceAway(side, inputs.distance || '0', String(price)), wish, fitting);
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

/** With which products a new bot can begin, out of those that were found for it, the best first. */
export const offeredProducts = (wish: Wish, products: readonly DualProduct[]): Offer => {
  const { kind, inputs, price } = wish;
  // Others at least come near such a price: their strike becomes the one of the bot.
  const limits = kind === 'price_limit' ? { ...inputs, price: undefined } : inputs;
  const fitting = products.filter((product) => strategies[kind].fits(product, limits, price));
  const proposal = proposalOf(wish, fitting);
  const others = fitting.filter((product) => !proposal.shown.includes(product));
  const wanted = kind === 'price_limit' ? inputs.price : undefined;
  return {
    ...proposal,
    others: proposal.shown.length ? others : [],
    misses: (product) => Boolean(wanted) && !reaches(product, String(wanted), price),
  };
};
