/*
 * Hands out trial money for futures in two ways, by redeeming a coupon or by an application that
 * is decided after a delay, and reports what became of it. Both ways end in `funds.grant` on the
 * desk, which holds the funds, coupons and applications of one world. The routes of the futures
 * account read the same desk through `registerTrialMoney`, so a grant made here shows up in the
 * balance and records there. Expiry of coupons and the delay follow the clock of the exchange's
 * events.
 */
import { Refusal } from '../../../account/Refusal';
import { demoId } from '../../../core/demoAccount';
import type { Service, World } from '../../../core/service';
import { day } from '../../../core/spans';
import { kycOf } from '../../../user/kycService';
import { oncePerWorld } from '../../../user/oncePerWorld';
import { exchangeOf } from '../../exchange';
import { createTrialFunds, type TrialEvent, trialCoin, type TrialFund } from '../../futures/trialFunds';
import { type Money, money, over, sumOf, textOf } from '../../money';
import { type Asked, authenticatedRoute, once } from '../authenticatedRoute';
import { pageOf } from './futuresRequests';

/** How long the exchange looks at an application. */
const applying = 3000;

/** Turns into trial money once its user asks for that. */
interface Coupon {
  id: string;
  userId: string;
  reward: Money;
  /** The part that the reward may be of all that the account then holds, and that it pays of each cost. */
  rate: Money;
  /**
   * Lowest KYC level at which a user may redeem the coupon.
   */
  kycLevel: number;
  endTime: number;
  isRedeemed: boolean;
}
/**
 * `APPLICABLE` is the default for a user without an entry and is not stored. `APPLYING` turns into
 * `REJECTED` or `PAID`, and neither leads back, so a user applies once per world.
 */
type Application = 'APPLICABLE' | 'APPLYING' | 'REJECTED' | 'PAID';

/**
 * All three coupons belong to the demo account, so other users get an empty list and can only
 * apply. The 14 days count from the moment the desk is made.
 */
const deskOf = oncePerWorld((world: World) => {
  const exchange = exchangeOf(world);
  const coupon = (reward: string, rate: string, kycLevel: number): Coupon => ({
    id: exchange.createId(),
    userId: demoId,
    reward: money(reward),
    rate: money(rate),
    kycLevel,
    endTime: exchange.events.now() + 14 * day,
    isRedeemed: false,
  });
  return {
    funds: createTrialFunds(exchange, exchange.positions),
    coupons: [coupon('10', '0.1', 0), coupon('20', '0.1', 1), coupon('5', '0.5', 2)],
    applications: new Map<string, Application>(),
  };
});

const ownCoupons = ({ world, userId }: Asked) =>
  deskOf(world).coupons.filter((coupon) => coupon.userId === userId);

const couponToWire = ({ exchange }: Asked) => {
  const now = exchange.events.now();
  // Being redeemed wins over being expired, so a used coupon keeps its status after its end time.
  // A coupon whose end time equals `now` has expired, which matches the check in `redeem`.
  return ({ id, reward, rate, kycLevel, endTime, isRedeemed }: Coupon) => ({
    coupon_id: id,
    reward_usdt: textOf(reward),
    discount_rate: textOf(rate),
    kyc_level: kycLevel,
    status: isRedeemed ? 'REDEEMED' : endTime > now ? 'AVAILABLE' : 'EXPIRED',
    expire_time: endTime,
  });
};

/** Why a coupon can't be redeemed is told as a code that is a text. */
const refuse = (code: string) => new Refusal(code, 'the coupon can not be redeemed');

const redeem = (asked: Asked) =>
  once(asked, { action: 'redeem' }, () => {
    const { world, exchange, userId, body } = asked;
    const { funds } = deskOf(world);
    const coupon = ownCoupons(asked).find(({ id }) => id === body.coupon_id);
    if (!coupon || coupon.isRedeemed || coupon.endTime <= exchange.events.now())
      throw new Refusal(-1, 'unknown coupon');
    if (kycOf(world, userId).kycLevel < coupon.kycLevel) throw refuse('V_TRIAL_FUND_COUPON_KYC_INVALID');
    // Other trial money stands in the way only while the user has positions. An application is
    // stricter and asks `hasOther` in either case.
    if (exchange.positions.of(userId).length && funds.hasOther(userId, coupon.rate))
      throw refuse('V_TRIAL_FUND_COUPON_HAS_FUTURES_POSITION');
    // The user's own balance has to fill up the rest of the account. A reward of 10 at a rate of
    // 0.1 allows 10 / 0.1 = 100 in total, so 90 is needed; 5 at 0.5 needs only 5.
    const needed = over(coupon.reward, coupon.rate) - coupon.reward;
    if (exchange.ledger.balance(`${userId}/trader`, trialCoin) < needed)
      throw refuse('TAPI_BALANCE_NOT_MEET_DISCOUNTRATE');
    // Set after the last check, so a refused attempt leaves the coupon redeemable.
    coupon.isRedeemed = true;
    return { request_id: funds.grant(userId, coupon.reward, coupon.rate).id };
  });

const statusOf = ({ world, userId }: Asked): Application =>
  deskOf(world).applications.get(userId) ?? 'APPLICABLE';

const apply = (asked: Asked) =>
  once(asked, { action: 'apply' }, () => {
    const { world, exchange, userId } = asked;
    const { funds, applications } = deskOf(world);
    if (statusOf(asked) !== 'APPLICABLE') throw new Refusal(-1, 'applied already');
    applications.set(userId, 'APPLYING');
    // The decision falls when the event runs, so trial money that the user got while waiting can
    // still lead to a rejection.
    exchange.events.at(exchange.events.now() + applying, () => {
      const rate = money('0.1');
      const isRefused = funds.hasOther(userId, rate);
      applications.set(userId, isRefused ? 'REJECTED' : 'PAID');
      if (!isRefused) funds.grant(userId, money(5), rate);
    });
    return { status: 'APPLYING' };
  });

/** Coupons, and the way to get trial money without one. */
export const trialFundService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    const path = '/trial_fund/';
    app.get(
      path,
      authenticatedRoute(world, (asked) => ({ status: statusOf(asked) })),
    );
    app.post(`${path}apply`, authenticatedRoute(world, apply));
    app.get(
      `${path}reward_coupon/list`,
      authenticatedRoute(world, (asked) => ({ coupons: ownCoupons(asked).map(couponToWire(asked)) })),
    );
    app.post(`${path}reward_coupon/redeem`, authenticatedRoute(world, redeem));
    app.get(
      `${path}reward_coupon/available_amount`,
      authenticatedRoute(world, (asked) => {
        const now = asked.exchange.events.now();
        // KYC level and balance are not looked at here, so the demo account starts with 10 + 20 +
        // 5 = 35 even if it can't redeem each coupon yet.
        const open = ownCoupons(asked).filter(({ isRedeemed, endTime }) => !isRedeemed && endTime > now);
        return { amount: textOf(sumOf(open, ({ reward }) => reward)) };
      }),
    );
  },
};

/**
 * Any money left means `ACTIVE`. Only at zero does `isTakenBack` tell whether the exchange took
 * the rest or the user spent it.
 */
const fundToWire = ({ id, amount, left, rate, time, endTime, isTakenBack }: TrialFund) => ({
  request_id: id,
  coin: trialCoin,
  amount: textOf(amount),
  remaining_amount: textOf(left),
  discount_rate: textOf(rate),
  status: left ? 'ACTIVE' : isTakenBack ? 'RECYCLED' : 'USED',
  create_time: time,
  expire_time: endTime,
});

/**
 * `BTC.PERP/USDT` becomes `btc_usdt_perp`. An event without a position has an empty symbol.
 */
const eventToWire = ({ time, type, position, amount, left }: TrialEvent) => ({
  event_type: type,
  // Pairs go by another name here.
  symbol: position?.pair.symbol.toLowerCase().replace(/^(.+)\.perp\/(.+)$/, '$1_$2_perp') ?? '',
  coin: trialCoin,
  amount: textOf(amount),
  remaining_amount: textOf(left),
  timestamp: time,
});

const fundsOf = ({ world, userId }: Asked) => deskOf(world).funds.of(userId);

/** What the futures account tells of its trial money. */
export const registerTrialMoney = (get: (path: string, answer: (asked: Asked) => unknown) => void) => {
  get('/trial/balance', ({ world, exchange, userId }) => {
    const left = deskOf(world).funds.leftOf(userId);
    const transferable = textOf(exchange.positions.availableOf(userId, trialCoin));
    return { balances: left ? [{ coin: trialCoin, trial_amount: textOf(left), transferable }] : [] };
  });
  get('/trial/all_records', (asked) => {
    const { limit = 10, end_time = Infinity } = asked.query;
    // The end is exclusive, so a client can pass the `create_time` of the last record it got to
    // read older ones. The list is turned around before the limit cuts it, so the limit keeps its
    // latest entries.
    const before = fundsOf(asked).filter(({ time }) => time < Number(end_time));
    return { records: before.toReversed().slice(0, Number(limit)).map(fundToWire) };
  });
  get('/trial/used_details', (asked) => {
    // An unknown id gives an empty page, not an error.
    const fund = fundsOf(asked).find(({ id }) => id === asked.query.request_id);
    return pageOf(asked, 'events', fund?.events ?? [], eventToWire);
  });
};
