import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { isStrikeAtOrBeyond, priceAtPercent } from '@/earn/dual/strategies/rules';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { ESLISTCOUNT as maxDisplayed } from './listLimits';
import { pickClosestProducts as dropFartherProducts } from './pickClosest';
import {
  filterFixPriceProducts as selectForPurchase,
  filterTakeProfiteProducts as selectForSale,
} from './selectProducts';

// A dual investment buys or sells a coin at a fixed price, its strike, if the market price has reached it at the end of the term. A
// bot makes one after another, by one of several strategies (`kind`). This file selects the products from which the user chooses
// the first investment of a new bot.

interface Offer {
  /** At most five products. */
  displayedProducts: readonly DualProduct[];
  /** All other fitting products, for the full list. */
  otherProducts: readonly DualProduct[];
  /** The strike is worse than the target price: lower for a sale, higher for a purchase. Such products are never proposed. */
  missesTarget: (product: DualProduct) => boolean;
  /** Id of the product that matches the inputs best, if one does. */
  proposedId?: string;
}

interface OfferCriteria {
  kind: DCAutoSubOrderType;
  /** The coin to invest: `base` is sold at the strike, `currency` buys the base coin. */
  side: DualCoinType;
  inputs: Inputs;
  /** Undefined while unknown. */
  marketPrice: string | undefined;
}

type Proposal = Omit<Offer, 'otherProducts' | 'missesTarget'>;

/** Whether a product reaches the user's target: a yearly rate, or a distance from the market price. */
const reachesTarget = (product: DualProduct, { kind, side, inputs, marketPrice }: OfferCriteria): boolean => {
  if (kind === 'target_return') return Number(product.annualizedRate) * 100 >= Number(inputs.rate);
  if (marketPrice === undefined) return false;
  const targetPrice = priceAtPercent(side, inputs.distance || '0', marketPrice);
  return isStrikeAtOrBeyond(product, targetPrice, marketPrice);
};

/** For a target price: selects products with strikes around it, and proposes the nearest strike that is at least as good. */
const proposeForPrice = (
  targetPrice: string,
  { side, inputs }: OfferCriteria,
  products: readonly DualProduct[],
): Proposal => {
  const select = side === DualCoinType.base ? selectForSale : selectForPurchase;
  const [displayedProducts = [], proposedId] = select(
    products,
    inputs.lowestRate,
    targetPrice,
    inputs.longestPeriod,
  );
  return { displayedProducts, proposedId };
};

/** For a target rate or distance: selects products close to it. Proposes the closest that reaches it, or else the closest one. */
const proposeForRateOrDistance = (criteria: OfferCriteria, products: readonly DualProduct[]): Proposal => {
  const { kind, inputs, marketPrice } = criteria;
  // The closest ones come last, so the list is reversed.
  const closest = dropFartherProducts(kind, products, inputs, marketPrice).toReversed();
  const best = closest.find((product) => reachesTarget(product, criteria)) ?? closest[0];
  if (!best) return { displayedProducts: [] };
  const otherProducts = closest.filter((product) => product !== best);
  return { displayedProducts: [best, ...otherProducts].slice(0, maxDisplayed), proposedId: best.product_id };
};

/** Without a target: the first products, in the server's order. */
const proposeFirst = (products: readonly DualProduct[]): Proposal => ({
  displayedProducts: products.slice(0, maxDisplayed),
  proposedId: products[0]?.product_id,
});

/** Selects the products to show first from all that the bot could start with. They depend on what the user enters as the target. */
const proposalOf = (criteria: OfferCriteria, candidates: readonly DualProduct[]): Proposal => {
  const { kind, side, inputs, marketPrice } = criteria;
  // Bots that buy and sell in turns have no single target.
  if (strategies[kind].isCycle) return proposeFirst(candidates);
  switch (kind) {
    // The user enters a price.
    case 'price_limit':
      return proposeForPrice(inputs.price ?? '', criteria, candidates);
    // The user enters the minimum distance from the market price, which results in a target price.
    case 'price_limit_market_bound': {
      if (marketPrice === undefined) return proposeFirst(candidates);
      const targetPrice = priceAtPercent(side, inputs.distance || '0', marketPrice);
      return proposeForPrice(targetPrice, criteria, candidates);
    }
    // The user enters an approximate distance from the market price.
    case 'price_limit_bound':
      if (marketPrice === undefined) return proposeFirst(candidates);
      return proposeForRateOrDistance(criteria, candidates);
    // The user enters a yearly rate (`target_return`).
    default:
      return proposeForRateOrDistance(criteria, candidates);
  }
};

/** Selects the products to offer for a new bot. `products` are sorted best first. */
export const offeredProducts = (criteria: OfferCriteria, products: readonly DualProduct[]): Offer => {
  const { kind, inputs, marketPrice } = criteria;
  // For a target price, near strikes are offered, too: the selected strike becomes the target of the bot.
  const limits = kind === 'price_limit' ? { ...inputs, price: undefined } : inputs;
  const candidates = products.filter((product) => strategies[kind].fits(product, limits, marketPrice));
  const proposal = proposalOf(criteria, candidates);
  const otherProducts = candidates.filter((product) => !proposal.displayedProducts.includes(product));
  const targetPrice = kind === 'price_limit' ? inputs.price : undefined;
  return {
    ...proposal,
    // Nothing is displayed until all required inputs are filled in.
    otherProducts: proposal.displayedProducts.length ? otherProducts : [],
    missesTarget: (product) =>
      Boolean(targetPrice) && !isStrikeAtOrBeyond(product, String(targetPrice), marketPrice),
  };
};
