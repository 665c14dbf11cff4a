// Simulates the endpoints for offered dual investments.

import { day } from '../../../core/spans';
import { requirePair } from '../../../exchange/core';
import { formatMoney, money, multiply, parseMoney } from '../../../exchange/money';
import type { PublicRequestContext } from '../../../exchange/services/authenticatedRoute';
import { type DualMarket, dualMarkets, spotQuoteOf } from '../dualMarkets';
import { annualYieldOf, type DualOffer, type DualType, offersOf, offerToWire } from '../dualProducts';
import type { DualRoutes } from './answers';

const one = money(1);
type Query = PublicRequestContext['query'];

export const toWire = ({ exchange }: Pick<PublicRequestContext, 'exchange'>, offers: readonly DualOffer[]) =>
  offers.map((offer) => offerToWire(offer, exchange.events.now()));

/**
 * Products that match the pair and side of a query. Missing parameters match all. `currency` is the coin for which `base` is
 * exchanged, such as USDT or USDC. `quote` is the currency of the index price, which is the dollar for both.
 */
export const productsMatching = (
  { exchange }: Pick<PublicRequestContext, 'exchange'>,
  { base, quote, currency, dual_type }: Query,
): DualOffer[] =>
  dualMarkets
    .filter((market) => !base || market.base === base)
    .filter((market) => !quote || market.quote === quote)
    .filter((market) => !currency || market.currency === currency)
    .flatMap((market) => offersOf(exchange, market, exchange.events.now()))
    .filter(({ type }) => !dual_type || type === dual_type);

/** Filters products by a query. They must end within `timespan` days from `start_time`. */
const search = (context: PublicRequestContext) => {
  const { start_time, timespan, min_strike, max_strike, product_id } = context.query;
  const from = Number(start_time) || 0;
  const to = timespan ? from + Number(timespan) * day : Infinity;
  const [lowest, highest] = [parseMoney(min_strike), parseMoney(max_strike)];
  return {
    products: toWire(
      context,
      productsMatching(context, context.query).filter(
        (offer) =>
          (!product_id || offer.product_id === product_id) &&
          offer.expireTime >= from &&
          offer.expireTime < to &&
          (lowest === undefined || offer.strike >= lowest) &&
          (highest === undefined || offer.strike <= highest),
      ),
    ),
  };
};

/**
 * Products for a target price (`strike`), or for a distance from the market price (`bound_min`), with the highest yield first.
 * `bound_min` and the annual yield `target_min` are fractions, `longest_period` is in days.
 */
const selectByPrice = (context: PublicRequestContext) => {
  const { exchange, query } = context;
  const { strike, bound_min, target_min, longest_period } = query;
  const now = exchange.events.now();
  // `DUAL_BASE` products sell the base coin above the market price, `DUAL_CURRENCY` products buy it below.
  const isSelling = query.dual_type === 'DUAL_BASE';
  const distance = parseMoney(bound_min) ?? 0n;
  const limitFor = (market: DualMarket) =>
    parseMoney(strike) ??
    multiply(
      exchange.priceOf(requirePair(exchange, market.base, spotQuoteOf(market))),
      isSelling ? one + distance : one - distance,
    );
  return {
    products: toWire(
      context,
      productsMatching(context, query)
        .filter((offer) => (isSelling ? offer.strike >= limitFor(offer) : offer.strike <= limitFor(offer)))
        .filter(({ expireTime }) => !longest_period || expireTime - now <= Number(longest_period) * day)
        .filter((offer) => annualYieldOf(offer, now) >= (parseMoney(target_min) ?? 0n))
        .toSorted((a, b) => Number(annualYieldOf(b, now) - annualYieldOf(a, now))),
    ),
  };
};

const pricesOf = (context: PublicRequestContext) => {
  const { base = '', product_ids = '' } = context.query;
  const ids = product_ids.split(',');
  return {
    prices: toWire(
      context,
      productsMatching(context, { base }).filter(({ product_id }) => ids.includes(product_id)),
    ),
  };
};

const types: readonly DualType[] = ['DUAL_BASE', 'DUAL_CURRENCY'];
/** One entry for each market and side. USDC is left out, as its products are the same as those for USDT. */
const sides = dualMarkets
  .filter(({ currency }) => currency !== 'USDC')
  .flatMap((market) => types.map((dual_type) => ({ ...market, dual_type })));
/**
 * Relative distance of the strike price from the latest price, positive on the side where it is not reached yet. Unlike
 * `offer.distance`, it changes during the day.
 */
const distanceFromLatestPrice = ({ exchange }: PublicRequestContext, offer: DualOffer) => {
  const price = Number(formatMoney(exchange.priceOf(requirePair(exchange, offer.base, spotQuoteOf(offer)))));
  const relativeDistance = Number(formatMoney(offer.strike)) / price - 1;
  return offer.type === 'DUAL_BASE' ? relativeDistance : -relativeDistance;
};
/** Products for each side with the nearest strike price that is at least 1.5% from the market price, the shortest term first. */
const popularProducts = (context: PublicRequestContext, count: number) =>
  sides.map((side) => {
    const moderateOffers = productsMatching(context, side).filter(
      (offer) => distanceFromLatestPrice(context, offer) >= 0.015,
    );
    // Each strike price is offered for several terms, which all have the same `distance` from the price at the start of the day.
    const nearest = Math.min(...moderateOffers.map(({ distance }) => distance));
    const products = moderateOffers.filter(({ distance }) => distance === nearest).slice(0, count);
    return { side, products: toWire(context, products) };
  });
const groups = (context: PublicRequestContext) => ({
  groups: popularProducts(context, 10).map(({ side, products }) => ({ ...side, smart_list: products })),
  show_return: true,
});
/** Not one of the routes below, as guests can request it, too. Only products against USDT. */
export const hotTable = (context: PublicRequestContext) =>
  popularProducts(context, 3)
    .filter(({ side }) => side.currency === 'USDT')
    .map(({ side, products }) => ({ ...side, products }));

export const dualProductRoutes: DualRoutes = {
  'GET dual/static/group': groups,
  'GET dual/show/group': () => ({ list: sides.map((side, index) => ({ ...side, sort: index + 1 })) }),
  'GET dual/products': search,
  'GET dual/products/search': search,
  'GET dual/products/select': selectByPrice,
  'GET dual/products/price': pricesOf,
};
