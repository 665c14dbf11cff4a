// Simulates the service for the coupon on the home page.

import { kycOf } from '../account/kycService';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service, World } from '../core/service';
import { day } from '../core/spans';
import { totalsOf } from '../exchange/balances/balanceValues';
import { money } from '../exchange/money';
import { authenticatedRoute, idempotent, type RequestContext } from '../exchange/services/authenticatedRoute';
import { beginStage } from '../futures/propTrading';

/** In USDT. */
const couponAmount = '50';

/** Current coupon, and the users who have collected it. */
const couponIn = oncePerWorld(({ clock }) => ({
  isOffered: true,
  start_time: clock.now() - day,
  end_time: clock.now() + 14 * day,
  left_count: 250,
  collectors: new Set<string>(),
}));

const couponInfo = ({ world, userId }: RequestContext) => {
  const { isOffered, collectors, ...coupon } = couponIn(world);
  if (!isOffered) return {};
  return {
    coupon: {
      coupon_id: 'prop-trial',
      coupon_type: 'EXPERIENCE',
      plan_mod: 'NORMAL',
      amount: couponAmount,
      coin: 'USDT',
      ...coupon,
      is_collected: collectors.has(userId),
    },
  };
};

/** Reason why the user can't collect the coupon, if any. */
const problemOf = ({ world, exchange, userId }: RequestContext) => {
  const { isOffered, start_time, end_time, left_count, collectors } = couponIn(world);
  const now = exchange.events.now();
  if (!isOffered || now >= end_time) return 'COUPON_TASK_END';
  if (now < start_time) return 'NOT_COLLECT_TIME';
  if (collectors.has(userId)) return 'DUPLICATE_COLLECT';
  if (kycOf(world, userId).kycLevel < 2) return 'NEED_KYC';
  // The user needs money of their own to be eligible.
  if (totalsOf(exchange, userId).all === 0n) return 'NOT_MEET_RULE';
  return left_count ? undefined : 'COUPON_COUNT_EMPTY';
};

const collect = (context: RequestContext) => {
  const collectCoupon = () => {
    if (context.body.coupon_id !== 'prop-trial') throw new RejectedRequestError(-1, 'unknown coupon');
    const problem = problemOf(context);
    if (problem) throw new RejectedRequestError(-1, `TRADING_BOT_PROP_TRADING_${problem}`);
    const coupon = couponIn(context.world);
    coupon.collectors.add(context.userId);
    coupon.left_count -= 1;
    // The user can trade with the amount at once, in one-click positions.
    const stage = { funds: money(couponAmount), isReal: true, time: context.exchange.events.now() };
    beginStage(context.world, context.userId, stage);
    return {};
  };
  // A request with an id can be repeated, and collects the coupon only once.
  return context.body.client_order_id === undefined
    ? collectCoupon()
    : idempotent(context, { action: 'collect coupon' }, collectCoupon);
};

interface CouponChange {
  isOffered?: boolean;
  startsIn?: number;
  endsIn?: number;
  left?: number;
}
/**
 * Changes the coupon. Times are in milliseconds from now: `{ "isOffered": true, "startsIn": 60000, "endsIn": 0, "left": 0 }`.
 */
const changeCoupon = (world: World, { isOffered, startsIn, endsIn, left }: CouponChange) => {
  const coupon = couponIn(world);
  const now = world.clock.now();
  if (isOffered !== undefined) coupon.isOffered = isOffered;
  if (startsIn !== undefined) coupon.start_time = now + startsIn;
  if (endsIn !== undefined) coupon.end_time = now + endsIn;
  if (left !== undefined) coupon.left_count = left;
};

const integer = { type: 'integer' };
const properties = { isOffered: { type: 'boolean' }, startsIn: integer, endsIn: integer, left: integer };

/** Coupon for trading with the exchange's money. Each user can collect it once. */
export const couponServices: Service[] = [
  {
    hosts: ['activityApiHost'],
    register: (app, world) => {
      app.get('/prop_trading/coupon/auto/info', authenticatedRoute(world, couponInfo));
      app.post('/prop_trading/coupon/auto/collect', authenticatedRoute(world, collect));
    },
  },
  {
    hosts: ['sandbox'],
    register: (app, world) => {
      app.post<{ Body: CouponChange }>(
        '/home/coupon',
        { schema: { body: { type: 'object', additionalProperties: false, properties } } },
        ({ body }) => {
          changeCoupon(world, body);
          return body;
        },
      );
    },
  },
];
