import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { isStrikeAtOrBeyond, priceAtPercent } from '@/earn/dual/strategies/rules';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { ESLISTCOUNT as maxDisplayed } from './chooseProduct';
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
  /** Current market price. Undefined while unknown. */
  price: string | undefined;
}

type Proposal = Omit<Offer, 'otherProducts' | 'missesTarget'>;

/** Whether a product reaches the user's target: a yearly rate, or a distance from the market price. */
const reachesTarget = (product: DualProduct, { kind, side, inputs, price }: OfferCriteria): boolean => {
  if (kind === 'target_return') return Number(product.annualizedRate) * 100 >= Number(inputs.rate);
  if (price === undefined) return false;
  return isStrikeAtOrBeyond(product, priceAtPercent(side, inputs.distance || '0', price), price);
};

/** For a target price: selects products with strikes around it, and proposes the nearest strike that is at least as good. */
const proposeForPrice = (
  price: string,
  { side, inputs }: OfferCriteria,
  products: readonly DualProduct[],
): Proposal => {
  const select = side === DualCoinType.base ? selectForSale : selectForPurchase;
  const [displayedProducts = [], proposedId] = select(
    products,
    inputs.lowestRate,
    price,
    inputs.longestPeriod,
  );
  return { displayedProducts, proposedId };
};

/** For a target rate or distance: selects products close to it. Proposes the closest that reaches it, or else the closest one. */
const proposeForRateOrDistance = (criteria: OfferCriteria, products: readonly DualProduct[]): Proposal => {
  const { kind, inputs, price } = criteria;
  // The closest ones come last, so the list is reversed.
  const closest = dropFartherProducts(kind, products, inputs, price).toReversed();
  const best = closest.find((product) => reachesTarget(product, criteria)) ?? closest[0];
  if (!best) return { displayedProducts: [] };
  const otherProducts = closest.filter((product) => product !== best);
  return { displayedProducts: [best, ...otherProducts].slice(0, maxDisplayed), proposedId: best.product_id };
};

/** Selects the products to show first from all that the bot could start with. They depend on what the user enters as the target. */
const proposalOf = (criteria: OfferCriteria, candidates: readonly DualProduct[]): Proposal => {
  const { kind, side, inputs, price } = criteria;
  // Target: a price.
  if (kind === 'price_limit') return proposeForPrice(inputs.price ?? '', criteria, candidates);
  const needsMarketPrice = kind === 'price_limit_market_bound' || kind === 'price_limit_bound';
  const isMarketPriceMissing = needsMarketPrice && price === undefined;
  // Bots that buy and sell in turns (`isCycle`) have no single target, so the best products are shown.
  if (strategies[kind].isCycle || isMarketPriceMissing)
    return { displayedProducts: candidates.slice(0, maxDisplayed), proposedId: candidates[0]?.product_id };
  // Target: a minimum distance from the market price, in percent. It is converted to a target price.
  if (kind === 'price_limit_market_bound')
    return proposeForPrice(priceAtPercent(side, inputs.distance || '0', String(price)), criteria, candidates);
  // Target: a yearly rate (`target_return`), or about a distance from the market price (`price_limit_bound`).
  return proposeForRateOrDistance(criteria, candidates);
};

/** Selects the products to offer for a new bot. `products` are sorted best first. */
export const offeredProducts = (criteria: OfferCriteria, products: readonly DualProduct[]): Offer => {
  const { kind, inputs, price } = criteria;
  // For a target price, near strikes are offered, too: the selected strike becomes the target of the bot.
  const limits = kind === 'price_limit' ? { ...inputs, price: undefined } : inputs;
  const candidates = products.filter((product) => strategies[kind].fits(product, limits, price));
  const proposal = proposalOf(criteria, candidates);
  const otherProducts = candidates.filter((product) => !proposal.displayedProducts.includes(product));
  const targetPrice = kind === 'price_limit' ? inputs.price : undefined;
  return {
    ...proposal,
    // Nothing is displayed until all required inputs are filled in.
    otherProducts: proposal.displayedProducts.length ? otherProducts : [],
    missesTarget: (product) =>
      Boolean(targetPrice) && !isStrikeAtOrBeyond(product, String(targetPrice), price),
  };
};
