import { Refusal } from '../../account/Refusal';
import { day, hour } from '../../core/spans';
import { type Core, pairIn } from '../../exchange/core';
import { type Money, money, readMoney, textOf, times } from '../../exchange/money';
import { random } from '../../market/noise';
import { decimalsOf, type DualMarket, dualMarkets, limitsOf, spotQuoteOf } from './dualMarkets';

/** All investments end at this hour, UTC, and new ones are offered from then on. */
const turn = 8 * hour;

export type DualType = 'DUAL_BASE' | 'DUAL_CURRENCY';
const types: readonly DualType[] = ['DUAL_BASE', 'DUAL_CURRENCY'];

const terms = [1, 2, 4, 7, 14, 30];
const distances = [0.01, 0.025, 0.05, 0.08, 0.12];

export interface DualQuote {
  base_profit: string;
  profit_cos_ratio: string;
}
export interface DualOffer extends DualMarket {
  product_id: string;
  type: DualType;
  strike: Money;
  expireTime: number;
  /** How far the strike lay from the price when the day began. */
  distance: number;
}
type Prices = Pick<Core, 'market' | 'priceOf'>;

/** What is put in, and what may come back instead. */
export const coinsOf = ({ type, base, currency }: Pick<DualOffer, 'type' | 'base' | 'currency'>) =>
  type === 'DUAL_BASE' ? ([base, currency] as const) : ([currency, base] as const);

export const lastTurn = (time: number) => Math.floor((time - turn) / day) * day + turn;

/**
 * What is offered for a coin on a day: strikes above its price for those who have it, below for those who have the other
 * one. What ends within the hour takes no money any more.
 */
export const offersOf = (core: Prices, market: DualMarket, time: number): DualOffer[] => {
  const { base, currency } = market;
  const began = lastTurn(time);
  const price = Number(textOf(core.priceOf(pairIn(core, base, spotQuoteOf(market)), began)));
  const ends = terms.map((days) => began + days * day).filter((end) => end - time >= hour);
  return types.flatMap((type) =>
    ends.flatMap((expireTime) =>
      distances.map((distance) => {
        const share = type === 'DUAL_BASE' ? 1 + distance : 1 - distance;
        const strike = money(String(Number((price * share).toPrecision(3))));
        const product_id = [base, currency, type, expireTime, textOf(strike)].join('-');
        return { ...market, type, strike, expireTime, product_id, distance };
      }),
    ),
  );
};

const isGone = () => new Refusal(40600100, 'this product is no longer offered');

/** The market of a product, which its id names. */
export const marketOf = (id: unknown): DualMarket => {
  const [base, currency] = String(id).split('-');
  const market = dualMarkets.find((known) => known.base === base && known.currency === currency);
  if (!market) throw isGone();
  return market;
};
export const offerOf = (core: Prices, id: unknown, time: number): DualOffer => {
  const offer = offersOf(core, marketOf(id), time).find(({ product_id }) => product_id === id);
  if (!offer) throw isGone();
  return offer;
};
/** A request with the pair on which its product is priced. */
export const withPair = <Request extends object>(request: Request, productId: unknown) => {
  const market = marketOf(productId);
  return { ...request, base: market.base, quote: spotQuoteOf(market) };
};

/** What it pays for its whole term. That is quoted anew each hour. */
export const quoteOf = ({ distance, expireTime, strike }: DualOffer, time: number): DualQuote => {
  const since = Math.floor(time / hour);
  const days = (expireTime - since * hour) / day;
  const yearly = 0.04 + 1.1 * Math.exp(-distance / (0.02 * Math.sqrt(days)));
  const change = random(since, Math.round(Number(textOf(strike)) * 100));
  return {
    base_profit: ((yearly * days) / 365).toFixed(8),
    profit_cos_ratio: (0.98 + Math.round(change * 4) / 100).toFixed(2),
  };
};

/** The share that is paid on top of what was put in. */
export const profitOf = ({ base_profit, profit_cos_ratio }: DualQuote): Money =>
  times(readMoney(base_profit) ?? 0n, readMoney(profit_cos_ratio) ?? 0n);

/** What a product would pay in a whole year, as a fraction. */
export const yearlyOf = (offer: DualOffer, time: number): Money =>
  (profitOf(quoteOf(offer, time)) * BigInt(365 * day)) / BigInt(offer.expireTime - time);

export const offerToWire = (offer: DualOffer, time: number) => {
  const { base, quote, currency, type, strike, expireTime, distance, product_id } = offer;
  const { least, most } = limitsOf(coinsOf(offer)[0]);
  return {
    product_id,
    base,
    quote,
    currency,
    dual_type: type,
    strike: textOf(strike),
    start_time: lastTurn(time),
    end_time: expireTime,
    expire_time: expireTime,
    invest_min: textOf(least),
    invest_max: textOf(most),
    base_precision: decimalsOf(base),
    currency_precision: decimalsOf(currency),
    is_risk: distance <= 0.01,
    ...quoteOf(offer, time),
  };
};
