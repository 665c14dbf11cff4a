import type { Holdings } from '../../exchange/bots/holdings';
import type { Core } from '../../exchange/core';
import { house } from '../../exchange/ledger';
import { money } from '../../exchange/money';
import { dualAutoBot } from './dualAutoKind';
import { dualInvestment } from './dualKind';
import { type DualOffer, type DualType, offersOf, quoteOf } from './dualProducts';

const day = 86_400_000;

interface Investment {
  /** In days since the account began. */
  from: number;
  base: string;
  type: DualType;
  amount: string;
  /** How far away, and for how long. */
  distance: number;
  days: number;
  collected?: number;
}

const investments: Investment[] = [
  { from: 10, base: 'BTC', type: 'DUAL_CURRENCY', amount: '400', distance: 0.05, days: 4, collected: 16 },
  { from: 17, base: 'ETH', type: 'DUAL_BASE', amount: '0.25', distance: 0.01, days: 4, collected: 24 },
  // They have ended, and wait to be collected.
  { from: 24, base: 'BTC', type: 'DUAL_CURRENCY', amount: '300', distance: 0.12, days: 2 },
  { from: 25, base: 'SOL', type: 'DUAL_BASE', amount: '4', distance: 0.01, days: 2 },
  { from: 28, base: 'BTC', type: 'DUAL_BASE', amount: '0.01', distance: 0.05, days: 7 },
  { from: 29, base: 'ETH', type: 'DUAL_CURRENCY', amount: '500', distance: 0.025, days: 14 },
];

/** What the demo account has invested. The money comes from elsewhere and goes there, so its free coins stay as they were. */
export const playDemoDual = (core: Core, holdings: Holdings, userId: string) => {
  const { events, ledger } = core;
  const start = events.now();
  const spot = `${userId}/spot`;
  const fund = (offer: DualOffer, amount: string) => {
    const isBase = offer.type === 'DUAL_BASE';
    ledger.move(house, spot, isBase ? offer.base : offer.currency, money(amount), 'deposit');
    return {
      base: offer.base,
      product_id: offer.product_id,
      [isBase ? 'base_amount' : 'currency_amount']: amount,
      ...quoteOf(offer, events.now()),
    };
  };
  const begin = ({ base, type, amount, distance, days, collected }: Investment) => {
    const now = events.now();
    const offer = offersOf(core, base, now)
      .filter((known) => known.type === type && known.distance === distance)
      .find(({ expireTime }) => expireTime - now >= days * day);
    if (!offer) return;
    const request = { ...fund(offer, amount), invest_tag: 'dualCoin' };
    const { id } = holdings.create(userId, dualInvestment.type, request);
    if (!collected) return;
    events.at(start + collected * day, () => {
      const before = ledger.journal.length;
      holdings.act(userId, id, 'collect', {});
      for (const { to, coin, amount: paid } of ledger.journal.slice(before))
        if (to === spot) ledger.move(spot, house, coin, paid, 'payment');
    });
  };
  for (const investment of investments) events.at(start + investment.from * day, () => begin(investment));

  events.at(start + 20 * day, () => {
    const offer = offersOf(core, 'BTC', events.now()).find(
      ({ type, distance }) => type === 'DUAL_CURRENCY' && distance === 0.025,
    );
    if (!offer) return;
    holdings.create(userId, dualAutoBot.type, {
      base: 'BTC',
      invest_tag: 'dualCoinAuto',
      hm_order_type: dualAutoBot.type,
      sub_order_type: 'adv_cycle_buy',
      conf: { buy_bound_min: '0.02', change_bound_min: '0.02', longest_period: 5 },
      first_invest: fund(offer, '800'),
    });
  });
};
