import { Refusal } from '../../account/Refusal';
import { type Core, pairIn } from '../../exchange/core';
import { type Money, money, readMoney, textOf, times } from '../../exchange/money';
import { random } from '../../market/noise';

const hour = 3_600_000;
const day = 24 * hour;
/** All investments end at this hour, UTC, and new ones are offered from then on. */
const turn = 8 * hour;

export type DualType = 'DUAL_BASE' | 'DUAL_CURRENCY';
/** What indexes are priced in: dollars, whichever coin stands for them. */
const quote = 'USDXO';
const currency = 'USDT';

const limits: Record<string, [least: string, most: string]> = {
  BTC: ['0.0005', '2'],
  ETH: ['0.01', '40'],
  SOL: ['0.1', '1000'],
  [currency]: ['20', '50000'],
};
export const dualBases = ['BTC', 'ETH', 'SOL'];
const terms = [1, 2, 4, 7, 14, 30];
const distances = [0.01, 0.025, 0.05, 0.08, 0.12];

export interface DualQuote {
  base_profit: string;
  profit_cos_ratio: string;
}
export interface DualOffer {
  product_id: string;
  base: string;
  currency: string;
  type: DualType;
  strike: Money;
  expireTime: number;
  /** How far the strike lay from the price when the day began. */
  distance: number;
  least: Money;
  most: Money;
}

export const lastTurn = (time: number) => Math.floor((time - turn) / day) * day + turn;

const idOf = ({
  base,
  type,
  expireTime,
  strike,
}: Pick<DualOffer, 'base' | 'type' | 'expireTime' | 'strike'>) =>
  [base, currency, type, expireTime, textOf(strike)].join('-');

/** What is offered for a coin on a day: strikes above its price for those who have it, below for those who have dollars. */
export const offersOf = (core: Pick<Core, 'market' | 'priceOf'>, base: string, time: number): DualOffer[] => {
  const began = lastTurn(time);
  const price = Number(textOf(core.priceOf(pairIn(core, base, currency), began)));
  return (['DUAL_BASE', 'DUAL_CURRENCY'] as const).flatMap((type) =>
    terms.flatMap((days) =>
      distances.map((distance) => {
        const isBase = type === 'DUAL_BASE';
        const strike = money(String(Number((price * (1 + (isBase ? distance : -distance))).toPrecision(3))));
        const about = { base, type, strike, expireTime: began + (days + 1) * day };
        const [least = '0', most = '0'] = limits[isBase ? base : currency] ?? [];
        return {
          ...about,
          product_id: idOf(about),
          currency,
          distance,
          least: money(least),
          most: money(most),
        };
      }),
    ),
  );
};

export const allOffers = (core: Pick<Core, 'market' | 'priceOf'>, time: number) =>
  dualBases.flatMap((base) => offersOf(core, base, time));

export const offerOf = (core: Pick<Core, 'market' | 'priceOf'>, id: unknown, time: number): DualOffer => {
  const offer = allOffers(core, time).find(({ product_id }) => product_id === id);
  if (!offer) throw new Refusal(40600100, 'this product is no longer offered');
  return offer;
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

export const offerToWire = (offer: DualOffer, time: number) => ({
  product_id: offer.product_id,
  base: offer.base,
  quote,
  currency: offer.currency,
  dual_type: offer.type,
  strike: textOf(offer.strike),
  start_time: lastTurn(time),
  end_time: offer.expireTime,
  expire_time: offer.expireTime,
  invest_min: textOf(offer.least),
  invest_max: textOf(offer.most),
  base_precision: 8,
  currency_precision: 4,
  is_risk: offer.distance <= 0.01,
  ...quoteOf(offer, time),
});
