// Simulates the service for VIP and rebate levels.

import { ok } from '../core/envelope';
import type { Service, World } from '../core/service';
import { totalsOf } from '../exchange/balances/balanceValues';
import { usdPriceOf } from '../exchange/core';
import { exchangeOf } from '../exchange/exchange';
import { futuresFee } from '../exchange/futures/position';
import { divide, formatMoney, type Money } from '../exchange/money';
import { spotFee } from '../exchange/spot/trade';
import { invitedBy } from '../rewards/referrals/invitations';
import { level } from '../rewards/referrals/shareCodes';
import { withUser } from './withUser';

/** Balances and fee rates. All users have VIP level 1. */
const membershipOf = (world: World, userId: string) => {
  const exchange = exchangeOf(world);
  // Has to run before the totals and the bitcoin price are read, so that both come from the state
  // after catching up.
  exchange.catchUp();
  const { spot, futures, bots } = totalsOf(exchange, userId);
  // Divides by the current price of bitcoin: a value of 500 at a price of 50000 is 0.01 bitcoin.
  const inBitcoin = (value: Money) => formatMoney(divide(value, usdPriceOf(exchange, 'BTC')));
  // The spot fees also serve as the leverage rates below, so a change of `spotFee` affects both
  // groups. Futures have their own fees.
  const [maker, taker] = [formatMoney(spotFee.maker), formatMoney(spotFee.taker)];
  return {
    vip: 1,
    realtime_btc_amount: inBitcoin(spot),
    realtime_usdt_amount: formatMoney(spot),
    realtime_future_btc_amount: inBitcoin(futures),
    realtime_future_usdt_amount: formatMoney(futures),
    invest_usdt_amount: formatMoney(bots),
    coin_fee_rate: taker,
    coin_maker_fee_rate: maker,
    coin_taker_fee_rate: taker,
    leverage_fee_rate: taker,
    leverage_maker_fee_rate: maker,
    leverage_taker_fee_rate: taker,
    futures_maker_fee_rate: formatMoney(futuresFee.maker),
    futures_taker_fee_rate: formatMoney(futuresFee.taker),
  };
};

/** All users have the same rebate level. `invite_number`: number of invited users that a level requires. */
const levelsOf = (world: World, userId: string) => ({
  rebate_level: level,
  current_level: { level, invite_number: 5, icon: 'commission_30.png' },
  next_level: { level: 'pro', invite_number: 50, icon: 'commission_pro.png' },
  current_invite_number: invitedBy(world, userId).length,
});

/**
 * Computes both answers anew for each request and stores nothing, so a changed balance or a new
 * invitation appears in the next answer.
 */
export const rebateService: Service = {
  hosts: ['rebateHost'],
  register: (app, world) => {
    app.get(
      '/vip/',
      withUser(world, ({ userId }) => ok(membershipOf(world, userId))),
    );
    // The number of invited users is only reported and doesn't raise the level: with 60 of them,
    // the next level is still `pro`, which requires 50.
    app.get(
      '/level/',
      withUser(world, ({ userId }) => ok(levelsOf(world, userId))),
    );
  },
};
