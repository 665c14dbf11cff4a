import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import { openExchange } from '../../../exchange/kinds/forTests';
import { formatMoney, money } from '../../../exchange/money';
import type { JsonObject } from '../../../market/wire';
import { dualMarkets } from '../dualMarkets';
import { annualYieldOf, type DualOffer, offersOf } from '../dualProducts';
import { chooseOffer, type DualBotKind } from './chooseOffer';

const { exchange } = openExchange();
const now = exchange.events.now();
const [bitcoin] = dualMarkets;
if (!bitcoin) throw new Error('There is no market');
const offers = offersOf(exchange, bitcoin, now);

const price = money(100);
/** Strike prices of 88, 92, 95, 97.5 and 99 for buying, and of 101, 102.5, 105, 108 and 112 for selling. */
const testOffers = offers.map((offer): DualOffer => {
  const shift = offer.type === 'DUAL_BASE' ? offer.distance : -offer.distance;
  return { ...offer, strike: money((100 * (1 + shift)).toFixed(1)) };
});

interface Case {
  kind: DualBotKind;
  conf: JsonObject;
  /** Strike prices for buying, and for selling coins that were bought at 104. Undefined if no offer fits. */
  buys?: string;
  sells?: string;
}
const cases: Case[] = [
  { kind: 'cycle_buy', conf: { buy_price: '96', sell_price: '107' }, buys: '95', sells: '108' },
  // No strike price is at 80 or below. Without a `sell_price`, the bot doesn't sell below its purchase price.
  { kind: 'cycle_buy', conf: { buy_price: '80' }, sells: '105' },
  // Buys at least 2% below the market price of 100, and sells at least 5% above the purchase price.
  {
    kind: 'adv_cycle_buy',
    conf: { buy_bound_min: '0.02', change_bound_min: '0.05' },
    buys: '97.5',
    sells: '112',
  },
  // Both limits apply to purchases: at most 98 and 93.
  { kind: 'adv_cycle_buy', conf: { buy_bound_min: '0.02', buy_price: '93' }, buys: '92', sells: '105' },
  // The same limit for both sides. The purchase price is ignored.
  { kind: 'price_limit', conf: { price_limit: '97' }, buys: '95', sells: '101' },
  // At least 4% from the market price. `price_limit` is only for purchases.
  {
    kind: 'price_limit_market_bound',
    conf: { bound_min: '0.04', price_limit: '94' },
    buys: '92',
    sells: '105',
  },
  // The strike prices closest to 91 and 109.
  { kind: 'price_limit_bound', conf: { price_limit_bound: '0.09' }, buys: '92', sells: '108' },
  // The same, but at most 6% from the market price.
  {
    kind: 'price_limit_bound',
    conf: { price_limit_bound: '0.09', bound_min: '0.01', bound_max: '0.06' },
    buys: '95',
    sells: '105',
  },
];
test.each(cases)('$kind with $conf buys at $buys and sells at $sells', ({ kind, conf, buys, sells }) => {
  const strikeOf = (isSelling: boolean) => {
    const offer = chooseOffer(kind, conf, testOffers, { isSelling, price, boughtAt: money(104), now });
    return offer && formatMoney(offer.strike);
  };
  expect([strikeOf(false), strikeOf(true)]).toEqual([buys, sells]);
});

test('a bot with a target return chooses the closest one within its limits and maximum term', () => {
  const choose = (conf: JsonObject) =>
    chooseOffer('target_return', conf, offers, { isSelling: false, price, now });
  const rate = (conf: JsonObject) => {
    const offer = choose(conf);
    return offer && Number(formatMoney(annualYieldOf(offer, now)));
  };
  const nearest = rate({ target_return: '0.3', target_min: '', target_max: '' }) ?? 0;
  expect(Math.abs(nearest - 0.3)).toBeLessThan(0.05);
  expect(rate({ target_return: '0.3', target_max: '0.1' })).toBeLessThanOrEqual(0.1);
  expect(rate({ target_return: '0.3', target_min: '0.5' })).toBeGreaterThanOrEqual(0.5);
  // No product yields 400%.
  expect(choose({ target_return: '0.3', target_min: '4' })).toBeUndefined();
  const { expireTime = Number.NaN } = choose({ target_return: '0.3', longest_period: 1 }) ?? {};
  expect(expireTime - now).toBeLessThanOrEqual(day);
});
