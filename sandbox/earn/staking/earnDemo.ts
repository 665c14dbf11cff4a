// Creates the simulated earn history of the demo account.

import { day, hour } from '../../core/spans';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { money } from '../../exchange/money';
import type { Earn } from './earn';
import { productOf } from './products';

/** Duration of the demo account's history in earn products. */
export const earnPastDuration = 120 * day;

/**
 * `day` counts from the start of the history, `amount` is in the product's coin. Ids of staking products start with 1, savings
 * with 2, arbitrage with 3 and fixed deposits with 4.
 */
type Step = [day: number, action: 'invest' | 'repeat' | 'redeem', productId: string, amount: string];

const steps: Step[] = [
  [8.6, 'invest', '101', '0.5'],
  [20.3, 'invest', '301', '800'],
  [31.5, 'invest', '401', '300'],
  [55.6, 'redeem', '301', '200'],
  [58.4, 'invest', '201', '1000'],
  [70.3, 'invest', '312', '300'],
  [71.3, 'invest', '313', '150'],
  [72.5, 'invest', '322', '400'],
  // Renewed after each term, like all stakes with "repeat".
  [74.4, 'repeat', '102', '0.4'],
  [80.2, 'invest', '201', '500'],
  [92.8, 'redeem', '201', '300'],
  [98.5, 'invest', '303', '250'],
  [102.3, 'repeat', '402', '500'],
  [106.7, 'invest', '203', '0.02'],
  [112.6, 'repeat', '103', '0.3'],
  // Redeemed automatically at the end of its term.
  [117.2, 'invest', '402', '250'],
];
/** Days on which profit is claimed, with the product's id. */
const claims = [
  [66.5, '301'],
  [88.5, '101'],
  [90.5, '201'],
  [111.5, '201'],
  [115.5, '312'],
] as const;

/**
 * Schedules the demo account's investments, redemptions and claims. Deposits and payments compensate them, so that its free
 * balance doesn't change.
 */
export const playDemoEarn = (
  { events, ledger }: ExchangeCore,
  { staking, coupons }: Earn,
  userId: string,
) => {
  const start = events.now();
  const end = start + earnPastDuration;
  const spot = `${userId}/spot`;
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);
  /** Removes coins that were added to the free balance. */
  const removeAdded = (coin: string, balanceBefore: bigint) =>
    ledger.move(spot, houseAccount, coin, ledger.balance(spot, coin) - balanceBefore, 'payment');

  for (const [days, action, id, amount] of steps)
    afterDays(days, () => {
      const product = productOf(id);
      const { coin } = product;
      const order = { product, amount: money(amount), isRepeated: action === 'repeat' };
      const balanceBefore = ledger.balance(spot, coin);
      if (action === 'redeem') {
        staking.redeem(userId, [order]);
        return removeAdded(coin, balanceBefore);
      }
      ledger.move(houseAccount, spot, coin, order.amount, 'payment');
      const [stake] = staking.invest(userId, [order]);
      // Some deposits are paid out at the end of their term.
      if (stake?.end && stake.end < end && !stake.isRepeated)
        events.at(stake.end - 1, () => {
          const balanceBeforePayout = ledger.balance(spot, coin);
          // Scheduled last, so it runs after the payout of the same time.
          events.at(events.now() + 1, () => removeAdded(coin, balanceBeforePayout));
        });
    });
  for (const [days, id] of claims)
    afterDays(days, () => {
      const { coin } = productOf(id);
      const balanceBefore = ledger.balance(spot, coin);
      staking.claim(userId, productOf(id));
      removeAdded(coin, balanceBefore);
    });

  /**
   * `line`: the products for which the coupon is valid, savings (`fmFlexible`) or arbitrage (`fsArbitrageV2`). `rate` is the
   * relative increase of the yield, for `days` after the coupon is used. `expires`: it must be used before.
   */
  const giveCoupon = (line: 'fmFlexible' | 'fsArbitrageV2', rate: string, days: number, expires: number) =>
    coupons.give({ userId, line, rate: money(rate), days, maxAmount: money('5000'), expires });
  // These two expire unused.
  giveCoupon('fmFlexible', '0.1', 7, end - 20 * day);
  giveCoupon('fsArbitrageV2', '0.05', 7, end - 2 * day);
  const [pastCoupon, savingsCoupon, arbitrageCoupon] = [
    giveCoupon('fmFlexible', '0.2', 7, end + 10 * day),
    giveCoupon('fmFlexible', '0.15', 14, end + 10 * day),
    giveCoupon('fsArbitrageV2', '0.1', 14, end + 10 * day),
  ];
  afterDays(95.2, () => coupons.use(userId, pastCoupon.txid, '201'));
  afterDays(116.2, () => coupons.use(userId, savingsCoupon.txid, '201'));
  afterDays(118.2, () => coupons.use(userId, arbitrageCoupon.txid, '301'));
  // The user can still use these.
  giveCoupon('fmFlexible', '0.3', 7, end + 12 * day);
  giveCoupon('fmFlexible', '0.1', 30, end + 2 * day + hour);
  giveCoupon('fsArbitrageV2', '0.2', 7, end + 20 * day);
  giveCoupon('fsArbitrageV2', '0.1', 3, end + 5 * day);
};
