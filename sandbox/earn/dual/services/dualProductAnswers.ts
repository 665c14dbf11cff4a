import { day } from '../../../core/spans';
import { requirePair } from '../../../exchange/core';
import { formatMoney, money, multiply, parseMoney } from '../../../exchange/money';
import type { PublicRequestContext } from '../../../exchange/services/authenticatedRoute';
import { type DualMarket, dualMarkets, spotQuoteOf } from '../dualMarkets';
import { type DualOffer, type DualType, offersOf, offerToWire, yearlyOf } from '../dualProducts';
import type { Answers } from './answers';

const one = money(1);
type Query = PublicRequestContext['query'];

export const toWire = ({ exchange }: Pick<PublicRequestContext, 'exchange'>, offers: readonly DualOffer[]) =>
  offers.map((offer) => offerToWire(offer, exchange.events.now()));

/** Products that match the pair and side of a query. Missing parameters match all. */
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

/** Filters products by a query. `timespan` is in days, excluding the last one. */
const search = (question: PublicRequestContext) => {
  const { start_time, timespan, min_strike, max_strike, product_id } = question.query;
  const from = Number(start_time) || 0;
  const to = timespan ? from + Number(timespan) * day : Infinity;
  const [lowest, highest] = [parseMoney(min_strike), parseMoney(max_strike)];
  return {
    products: toWire(
      question,
      productsMatching(question, question.query).filter(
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

/** Products for a target price, or for a distance from the market price, with the highest yield first. */
const select = (question: PublicRequestContext) => {
  const { exchange, query } = question;
  const { strike, bound_min, target_min, longest_period } = query;
  const now = exchange.events.now();
  const isSelling = query.dual_type === 'DUAL_BASE';
  const margin = parseMoney(bound_min) ?? 0n;
  const limitFor = (market: DualMarket) =>
    parseMoney(strike) ??
    multiply(
      exchange.priceOf(requirePair(exchange, market.base, spotQuoteOf(market))),
      isSelling ? one + margin : one - margin,
    );
  return {
    products: toWire(
      question,
      productsMatching(question, query)
        .filter((offer) => (isSelling ? offer.strike >= limitFor(offer) : offer.strike <= limitFor(offer)))
        .filter(({ expireTime }) => !longest_period || expireTime - now <= Number(longest_period) * day)
        .filter((offer) => yearlyOf(offer, now) >= (parseMoney(target_min) ?? 0n))
        .toSorted((a, b) => Number(yearlyOf(b, now) - yearlyOf(a, now))),
    ),
  };
};

const pricesOf = (question: PublicRequestContext) => {
  const { base = '', product_ids = '' } = question.query;
  const ids = product_ids.split(',');
  return {
    prices: toWire(
      question,
      productsMatching(question, { base }).filter(({ product_id }) => ids.includes(product_id)),
    ),
  };
};

const types: readonly DualType[] = ['DUAL_BASE', 'DUAL_CURRENCY'];
/** One entry for each market and side. USDC is left out, as its products are the same as those for USDT. */
const sides = dualMarkets
  .filter(({ currency }) => currency !== 'USDC')
  .flatMap((market) => types.map((dual_type) => ({ ...market, dual_type })));
/** Relative distance of the strike price from the latest price, positive on the side where it is not reached yet. */
const beyondPrice = ({ exchange }: PublicRequestContext, offer: DualOffer) => {
  const price = Number(formatMoney(exchange.priceOf(requirePair(exchange, offer.base, spotQuoteOf(offer)))));
  const gap = Number(formatMoney(offer.strike)) / price - 1;
  return offer.type === 'DUAL_BASE' ? gap : -gap;
};
/** Products for each side with a moderate strike price, the shortest term first. */
const popular = (question: PublicRequestContext, count: number) =>
  sides.map((side) => {
    const margin = productsMatching(question, side).filter((offer) => beyondPrice(question, offer) >= 0.015);
    const nearest = Math.min(...margin.map(({ distance }) => distance));
    const products = margin.filter(({ distance }) => distance === nearest).slice(0, count);
    return { side, products: toWire(question, products) };
  });
const groups = (question: PublicRequestContext) => ({
  groups: popular(question, 10).map(({ side, products }) => ({ ...side, smart_list: products })),
  show_return: true,
});
/** Also for guests. Only products against USDT. */
export const hotTable = (question: PublicRequestContext) =>
  popular(question, 3)
    .filter(({ side }) => side.currency === 'USDT')
    .map(({ side, products }) => ({ ...side, products }));

export const dualProductAnswers: Answers = {
  'GET dual/static/group': groups,
  'GET dual/show/group': () => ({ list: sides.map((side, place) => ({ ...side, sort: place + 1 })) }),
  'GET dual/products': search,
  'GET dual/products/search': search,
  'GET dual/products/select': select,
  'GET dual/products/price': pricesOf,
};
