import { day } from '../../../core/spans';
import { pairIn } from '../../../exchange/core';
import { money, readMoney, textOf, times } from '../../../exchange/money';
import type { Question } from '../../../exchange/services/authenticatedRoute';
import { type DualMarket, dualMarkets, spotQuoteOf } from '../dualMarkets';
import { type DualOffer, type DualType, offersOf, offerToWire, yearlyOf } from '../dualProducts';
import type { Answers } from './answers';

const one = money(1);
type Query = Question['query'];

export const toWire = ({ exchange }: Pick<Question, 'exchange'>, offers: readonly DualOffer[]) =>
  offers.map((offer) => offerToWire(offer, exchange.events.now()));

/** What is offered for the pair and the side that a query names; for all of them where it names none. */
export const offered = (
  { exchange }: Pick<Question, 'exchange'>,
  { base, quote, currency, dual_type }: Query,
): DualOffer[] =>
  dualMarkets
    .filter((market) => !base || market.base === base)
    .filter((market) => !quote || market.quote === quote)
    .filter((market) => !currency || market.currency === currency)
    .flatMap((market) => offersOf(exchange, market, exchange.events.now()))
    .filter(({ type }) => !dual_type || type === dual_type);

/** Products within the limits that a query names. Its span counts days, the last of them not included. */
const search = (question: Question) => {
  const { start_time, timespan, min_strike, max_strike, product_id } = question.query;
  const from = Number(start_time) || 0;
  const to = timespan ? from + Number(timespan) * day : Infinity;
  const [lowest, highest] = [readMoney(min_strike), readMoney(max_strike)];
  return {
    products: toWire(
      question,
      offered(question, question.query).filter(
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

/** For a price, or a distance from today's, that the user has in mind: the best rate first. */
const select = (question: Question) => {
  const { exchange, query } = question;
  const { strike, bound_min, target_min, longest_period } = query;
  const now = exchange.events.now();
  const isSelling = query.dual_type === 'DUAL_BASE';
  const far = readMoney(bound_min) ?? 0n;
  const limitFor = (market: DualMarket) =>
    readMoney(strike) ??
    times(
      exchange.priceOf(pairIn(exchange, market.base, spotQuoteOf(market))),
      isSelling ? one + far : one - far,
    );
  return {
    products: toWire(
      question,
      offered(question, query)
        .filter((offer) => (isSelling ? offer.strike >= limitFor(offer) : offer.strike <= limitFor(offer)))
        .filter(({ expireTime }) => !longest_period || expireTime - now <= Number(longest_period) * day)
        .filter((offer) => yearlyOf(offer, now) >= (readMoney(target_min) ?? 0n))
        .toSorted((a, b) => Number(yearlyOf(b, now) - yearlyOf(a, now))),
    ),
  };
};

const pricesOf = (question: Question) => {
  const { base = '', product_ids = '' } = question.query;
  const ids = product_ids.split(',');
  return {
    prices: toWire(
      question,
      offered(question, { base }).filter(({ product_id }) => ids.includes(product_id)),
    ),
  };
};

const types: readonly DualType[] = ['DUAL_BASE', 'DUAL_CURRENCY'];
/** One entry for each market and side. USDC markets are left out: they sell the same as those of the other dollar. */
const sides = dualMarkets
  .filter(({ currency }) => currency !== 'USDC')
  .flatMap((market) => types.map((dual_type) => ({ ...market, dual_type })));
/** How far a strike lies beyond the price of now, on the side for which it waits. */
const beyondPrice = ({ exchange }: Question, offer: DualOffer) => {
  const price = Number(textOf(exchange.priceOf(pairIn(exchange, offer.base, spotQuoteOf(offer)))));
  const gap = Number(textOf(offer.strike)) / price - 1;
  return offer.type === 'DUAL_BASE' ? gap : -gap;
};
/** For each side the products whose strike price is neither too near nor too far, the shortest first. */
const popular = (question: Question, count: number) =>
  sides.map((side) => {
    const far = offered(question, side).filter((offer) => beyondPrice(question, offer) >= 0.015);
    const nearest = Math.min(...far.map(({ distance }) => distance));
    const products = far.filter(({ distance }) => distance === nearest).slice(0, count);
    return { side, products: toWire(question, products) };
  });
const groups = (question: Question) => ({
  groups: popular(question, 10).map(({ side, products }) => ({ ...side, smart_list: products })),
  show_return: true,
});
/** For guests as well, who know the price of a coin in dollars. */
export const hotTable = (question: Question) =>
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
