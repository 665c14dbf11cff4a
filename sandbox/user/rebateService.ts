/*
 * Answers requests about a user's referral code, inviter, fee rates and level. Who invited whom is
 * kept in one map per world, which the binding route writes and the inviter route reads. Balances
 * and fee rates are computed from the exchange on each request, while the levels are a constant,
 * the same for everybody.
 */
import { fail, ok } from '../core/envelope';
import type { Service, World } from '../core/service';
import { dollarsOf } from '../exchange/core';
import { exchangeOf } from '../exchange/exchange';
import { futuresFee } from '../exchange/futures/position';
import { type Money, over, textOf } from '../exchange/money';
import { spotFee } from '../exchange/spot/trade';
import { totalsOf } from '../exchange/balances/worth';
import { perWorld } from './perWorld';
import { codeOf, userOfCode } from './referralCodes';
import { withUser } from './withUser';

/** What users hold, and what they pay: everybody is on the first level. */
const membershipOf = (world: World, userId: string) => {
  const exchange = exchangeOf(world);
  // Comes before any reading, so that the totals and the Bitcoin price below belong to the same
  // state.
  exchange.catchUp();
  const { spot, futures, bots } = totalsOf(exchange, userId);
  // Dollars divided by the price of a Bitcoin: 30000 at a price of 60000 gives 0.5.
  const inBitcoin = (worth: Money) => textOf(over(worth, dollarsOf(exchange, 'BTC')));
  const [maker, taker] = [textOf(spotFee.maker), textOf(spotFee.taker)];
  return {
    vip: 1,
    realtime_btc_amount: inBitcoin(spot),
    realtime_usdt_amount: textOf(spot),
    realtime_future_btc_amount: inBitcoin(futures),
    realtime_future_usdt_amount: textOf(futures),
    invest_usdt_amount: textOf(bots),
    coin_fee_rate: taker,
    coin_maker_fee_rate: maker,
    coin_taker_fee_rate: taker,
    leverage_fee_rate: taker,
    leverage_maker_fee_rate: maker,
    leverage_taker_fee_rate: taker,
    futures_maker_fee_rate: textOf(futuresFee.maker),
    futures_taker_fee_rate: textOf(futuresFee.taker),
  };
};

const levels = {
  rebate_level: '20',
  current_level: { level: '20', invite_number: 2, icon: 'commission_25.png' },
  next_level: { level: '30', invite_number: 10, icon: 'commission_30.png' },
  current_invite_number: 3,
};

/**
 * From invited user to inviter. An entry is never replaced, since binding is refused once the key
 * exists.
 */
const invitersIn = perWorld(() => new Map<string, string>());

/** Referrals, VIP levels and fees. */
export const rebateService: Service = {
  hosts: ['rebateHost'],
  register: (app, world) => {
    const inviters = invitersIn(world);
    app.get(
      '/v2/velkor_link',
      withUser(world, ({ userId }) => ok({ share_code: codeOf(userId), user_id: userId })),
    );
    app.get(
      '/v2/my_inviter',
      withUser(world, ({ userId }) => {
        const inviter = inviters.get(userId);
        // Having no inviter is a success with an empty object, not a failure.
        return ok(inviter ? { share_code: codeOf(inviter), user_id: inviter } : {});
      }),
    );
    app.post(
      '/v2/bind_inviter',
      withUser(world, ({ userId }, body: { share_code: string }) => {
        const inviter = userOfCode(body.share_code);
        if (!inviter || inviter === userId) return fail(-99002, 'no such code');
        if (inviters.has(userId)) return fail(-20002, 'already bound');
        // Looks one step up: if A has bound B, B can't bind A. A user who is already bound gets
        // the error above instead.
        if (inviters.get(inviter) === userId) return fail(-30007, 'circle');
        inviters.set(userId, inviter);
        return ok({});
      }),
    );
    app.get(
      '/vip/',
      withUser(world, ({ userId }) => ok(membershipOf(world, userId))),
    );
    app.get(
      '/level/',
      withUser(world, () => ok(levels)),
    );
  },
};
