// Simulates the offered dual investments.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day, hour } from '../../core/spans';
import { type ExchangeCore, requirePair } from '../../exchange/core';
import { formatMoney, type Money, money, multiply, parseMoney } from '../../exchange/money';
import { random } from '../../market/noise';
import { decimalsOf, type DualMarket, dualMarkets, limitsOf, spotQuoteOf } from './dualMarkets';

/** Time of day (UTC) when investments end and new products are offered. */
const startOfDay = 8 * hour;

/** What the user invests in a dual investment. */
export type DualType =
  /** The base coin, which is sold if the price rises to the strike price. */
  | 'DUAL_BASE'
  /** The other coin, with which the base coin is bought if the price falls to the strike price. */
  | 'DUAL_CURRENCY';
const types: readonly DualType[] = ['DUAL_BASE', 'DUAL_CURRENCY'];

const termDays = [1, 2, 4, 7, 14, 30];
const distances = [0.01, 0.025, 0.05, 0.08, 0.12];

export interface DualQuote {
  /** Yield for the whole term as a fraction, before it is multiplied by `profit_cos_ratio`. */
  base_profit: string;
  /** Factor close to 1, which changes every hour. */
  profit_cos_ratio: string;
}
/** A product, offered for one day at most. For the difference between `quote` and `currency`, see `DualMarket`. */
export interface DualOffer extends DualMarket {
  product_id: string;
  type: DualType;
  strike: Money;
  expireTime: number;
  /** Relative distance between strike price and market price at the start of the day. */
  distance: number;
}
type Prices = Pick<ExchangeCore, 'market' | 'priceOf'>;

/** The invested coin, and the one that can be paid out instead. */
export const coinsOf = ({ type, base, currency }: Pick<DualOffer, 'type' | 'base' | 'currency'>) =>
  type === 'DUAL_BASE' ? ([base, currency] as const) : ([currency, base] as const);

export const offerDayStart = (time: number) => Math.floor((time - startOfDay) / day) * day + startOfDay;

/**
 * Products of a day, based on the market price at its start: strike prices above it for selling the coin, below it for buying.
 * Products that end within an hour are no longer available.
 */
export const offersOf = (core: Prices, market: DualMarket, time: number): DualOffer[] => {
  const { base, currency } = market;
  const dayStart = offerDayStart(time);
  const price = Number(formatMoney(core.priceOf(requirePair(core, base, spotQuoteOf(market)), dayStart)));
  const expireTimes = termDays
    .map((days) => dayStart + days * day)
    .filter((expireTime) => expireTime - time >= hour);
  return types.flatMap((type) =>
    expireTimes.flatMap((expireTime) =>
      distances.map((distance) => {
        const priceFactor = type === 'DUAL_BASE' ? 1 + distance : 1 - distance;
        const strike = money(String(Number((price * priceFactor).toPrecision(3))));
        const product_id = [base, currency, type, expireTime, formatMoney(strike)].join('-');
        return { ...market, type, strike, expireTime, product_id, distance };
      }),
    ),
  );
};

const unavailableProduct = () => new RejectedRequestError(40600100, 'this product is no longer offered');

/** The market of a product, which is part of its id. */
export const marketOf = (id: unknown): DualMarket => {
  const [base, currency] = String(id).split('-');
  const market = dualMarkets.find((candidate) => candidate.base === base && candidate.currency === currency);
  if (!market) throw unavailableProduct();
  return market;
};
export const offerOf = (core: Prices, id: unknown, time: number): DualOffer => {
  const offer = offersOf(core, marketOf(id), time).find(({ product_id }) => product_id === id);
  if (!offer) throw unavailableProduct();
  return offer;
};
/** Adds the product's spot pair to a request. The price of this pair decides in which coin the product is paid out. */
export const withProductPair = <Request extends object>(request: Request, productId: unknown) => {
  const market = marketOf(productId);
  return { ...request, base: market.base, quote: spotQuoteOf(market) };
};

/** Yield of a product for its whole term. Changes every hour. */
export const quoteOf = ({ distance, expireTime, strike }: DualOffer, time: number): DualQuote => {
  const hourIndex = Math.floor(time / hour);
  const days = (expireTime - hourIndex * hour) / day;
  // Yields are higher the closer the strike price is to the market price. For long terms, the distance matters less.
  const annualYield = 0.04 + 1.1 * Math.exp(-distance / (0.02 * Math.sqrt(days)));
  // From 0 to 1, and the same for all requests within an hour.
  const variation = random(hourIndex, Math.round(Number(formatMoney(strike)) * 100));
  return {
    base_profit: ((annualYield * days) / 365).toFixed(8),
    profit_cos_ratio: (0.98 + Math.round(variation * 4) / 100).toFixed(2),
  };
};

/** Yield as a fraction of the invested amount. */
export const profitOf = ({ base_profit, profit_cos_ratio }: DualQuote): Money =>
  multiply(parseMoney(base_profit) ?? 0n, parseMoney(profit_cos_ratio) ?? 0n);

/** Annual yield as a fraction. */
export const annualYieldOf = (offer: DualOffer, time: number): Money =>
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
    strike: formatMoney(strike),
    start_time: offerDayStart(time),
    end_time: expireTime,
    expire_time: expireTime,
    invest_min: formatMoney(least),
    invest_max: formatMoney(most),
    base_precision: decimalsOf(base),
    currency_precision: decimalsOf(currency),
    is_risk: distance <= 0.01,
    ...quoteOf(offer, time),
  };
};
