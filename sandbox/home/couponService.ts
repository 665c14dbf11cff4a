import { Refusal } from '../account/Refusal';
import type { Service, World } from '../core/service';
import { day } from '../core/spans';
import { totalsOf } from '../exchange/balances/worth';
import { type Asked, authenticatedRoute, once } from '../exchange/services/authenticatedRoute';
import { kycOf } from '../user/kycService';
import { oncePerWorld } from '../user/oncePerWorld';

/** The coupon that is given out now, and who has it. */
const couponIn = oncePerWorld(({ clock }) => ({
  isGiven: true,
  start_time: clock.now() - day,
  end_time: clock.now() + 14 * day,
  left_count: 250,
  collectors: new Set<string>(),
}));

const info = ({ world, userId }: Asked) => {
  const { isGiven, collectors, ...coupon } = couponIn(world);
  if (!isGiven) return {};
  return {
    coupon: {
      coupon_id: 'prop-trial',
      coupon_type: 'EXPERIENCE',
      plan_mod: 'NORMAL',
      amount: '50',
      coin: 'USDT',
      ...coupon,
      is_collected: collectors.has(userId),
    },
  };
};

/** Why somebody can't have it; nothing when they can. */
const problemOf = ({ world, exchange, userId }: Asked) => {
  const { isGiven, start_time, end_time, left_count, collectors } = couponIn(world);
  const now = exchange.events.now();
  if (!isGiven || now >= end_time) return 'COUPON_TASK_END';
  if (now < start_time) return 'NOT_COLLECT_TIME';
  if (collectors.has(userId)) return 'DUPLICATE_COLLECT';
  if (kycOf(world, userId).kycLevel < 2) return 'NEED_KYC';
  // It is for those who trade with money of their own.
  if (totalsOf(exchange, userId).all === 0n) return 'NOT_MEET_RULE';
  return left_count ? undefined : 'COUPON_COUNT_EMPTY';
};

const collect = (asked: Asked) => {
  const act = () => {
    if (asked.body.coupon_id !== 'prop-trial') throw new Refusal(-1, 'unknown coupon');
    const problem = problemOf(asked);
    if (problem) throw new Refusal(-1, `TRADING_BOT_PROP_TRADING_${problem}`);
    const coupon = couponIn(asked.world);
    coupon.collectors.add(asked.userId);
    coupon.left_count -= 1;
    return {};
  };
  return asked.body.client_order_id === undefined ? act() : once(asked, { action: 'collect coupon' }, act);
};

interface Change {
  isGiven?: boolean;
  startsIn?: number;
  endsIn?: number;
  left?: number;
}
/** Changes the coupon, with times from now on: `{ "isGiven": true, "startsIn": 60000, "endsIn": 0, "left": 0 }`. */
const change = (world: World, { isGiven, startsIn, endsIn, left }: Change) => {
  const coupon = couponIn(world);
  const now = world.clock.now();
  if (isGiven !== undefined) coupon.isGiven = isGiven;
  if (startsIn !== undefined) coupon.start_time = now + startsIn;
  if (endsIn !== undefined) coupon.end_time = now + endsIn;
  if (left !== undefined) coupon.left_count = left;
};

const whole = { type: 'integer' };
const properties = { isGiven: { type: 'boolean' }, startsIn: whole, endsIn: whole, left: whole };

/** A coupon for trading with the exchange's money, which everybody can collect once. */
export const couponServices: Service[] = [
  {
    hosts: ['activityApiHost'],
    register: (app, world) => {
      app.get('/prop_trading/coupon/auto/info', authenticatedRoute(world, info));
      app.post('/prop_trading/coupon/auto/collect', authenticatedRoute(world, collect));
    },
  },
  {
    hosts: ['sandbox'],
    register: (app, world) => {
      app.post<{ Body: Change }>(
        '/home/coupon',
        { schema: { body: { type: 'object', additionalProperties: false, properties } } },
        ({ body }) => {
          change(world, body);
          return body;
        },
      );
    },
  },
];
