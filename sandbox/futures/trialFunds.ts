// Simulates the service for trial funds.

import { kycOf } from '../account/kycService';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { demoUserId } from '../core/demoAccount';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service, World } from '../core/service';
import { day } from '../core/spans';
import { exchangeOf } from '../exchange/exchange';
import { createTrialFunds, type TrialEvent, trialCoin, type TrialFund } from '../exchange/futures/trialFunds';
import { divide, formatMoney, type Money, money, sumOf } from '../exchange/money';
import { authenticatedRoute, idempotent, type RequestContext } from '../exchange/services/authenticatedRoute';
import { pageOf } from './futuresRequests';

/** Milliseconds until an application is decided. */
const decisionDelay = 3000;

/** Can be redeemed for a trial fund. */
interface Coupon {
  id: string;
  userId: string;
  reward: Money;
  /**
   * Fraction of each fee, funding payment and loss that the fund pays. The reward can be at most this fraction of the user's balance
   * after redeeming it: a reward of 10 with a rate of 0.1 needs a balance of 90 before.
   */
  rate: Money;
  /** Lowest level of identity verification that the user needs. */
  kycLevel: number;
  endTime: number;
  isRedeemed: boolean;
}
/** State of the user's application for a trial fund without a coupon. Only one is possible. */
type Application = 'APPLICABLE' | 'APPLYING' | 'REJECTED' | 'PAID';

const stateOf = oncePerWorld((world: World) => {
  const exchange = exchangeOf(world);
  const createCoupon = (reward: string, rate: string, kycLevel: number): Coupon => ({
    id: exchange.createId(),
    userId: demoUserId,
    reward: money(reward),
    rate: money(rate),
    kycLevel,
    endTime: exchange.events.now() + 14 * day,
    isRedeemed: false,
  });
  return {
    funds: createTrialFunds(exchange, exchange.positions),
    coupons: [createCoupon('10', '0.1', 0), createCoupon('20', '0.1', 1), createCoupon('5', '0.5', 2)],
    applications: new Map<string, Application>(),
  };
});

const ownCoupons = ({ world, userId }: RequestContext) =>
  stateOf(world).coupons.filter((coupon) => coupon.userId === userId);

const couponToWire = ({ exchange }: RequestContext) => {
  const now = exchange.events.now();
  return ({ id, reward, rate, kycLevel, endTime, isRedeemed }: Coupon) => ({
    coupon_id: id,
    reward_usdt: formatMoney(reward),
    discount_rate: formatMoney(rate),
    kyc_level: kycLevel,
    status: isRedeemed ? 'REDEEMED' : endTime > now ? 'AVAILABLE' : 'EXPIRED',
    expire_time: endTime,
  });
};

/** Rejects a coupon. The app recognizes the reason by the error code. */
const couponError = (code: string) => new RejectedRequestError(code, 'the coupon can not be redeemed');

const redeem = (context: RequestContext) =>
  idempotent(context, { action: 'redeem' }, () => {
    const { world, exchange, userId, body } = context;
    const { funds } = stateOf(world);
    const coupon = ownCoupons(context).find(({ id }) => id === body.coupon_id);
    if (!coupon || coupon.isRedeemed || coupon.endTime <= exchange.events.now())
      throw new RejectedRequestError(-1, 'unknown coupon');
    if (kycOf(world, userId).kycLevel < coupon.kycLevel) throw couponError('V_TRIAL_FUND_COUPON_KYC_INVALID');
    // A fund with another rate would end the current ones, which open positions may depend on.
    if (exchange.positions.of(userId).length && funds.hasOtherRate(userId, coupon.rate))
      throw couponError('V_TRIAL_FUND_COUPON_HAS_FUTURES_POSITION');
    const minBalance = divide(coupon.reward, coupon.rate) - coupon.reward;
    if (exchange.ledger.balance(`${userId}/trader`, trialCoin) < minBalance)
      throw couponError('TAPI_BALANCE_NOT_MEET_DISCOUNTRATE');
    coupon.isRedeemed = true;
    return { request_id: funds.grant(userId, coupon.reward, coupon.rate).id };
  });

const statusOf = ({ world, userId }: RequestContext): Application =>
  stateOf(world).applications.get(userId) ?? 'APPLICABLE';

const apply = (context: RequestContext) =>
  idempotent(context, { action: 'apply' }, () => {
    const { world, exchange, userId } = context;
    const { funds, applications } = stateOf(world);
    if (statusOf(context) !== 'APPLICABLE') throw new RejectedRequestError(-1, 'applied already');
    applications.set(userId, 'APPLYING');
    exchange.events.at(exchange.events.now() + decisionDelay, () => {
      const rate = money('0.1');
      const hasOtherRate = funds.hasOtherRate(userId, rate);
      applications.set(userId, hasOtherRate ? 'REJECTED' : 'PAID');
      if (!hasOtherRate) funds.grant(userId, money(5), rate);
    });
    return { status: 'APPLYING' };
  });

/** Coupons for trial funds, and applications without a coupon. */
export const trialFundService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    const path = '/trial_fund/';
    app.get(
      path,
      authenticatedRoute(world, (context) => ({ status: statusOf(context) })),
    );
    app.post(`${path}apply`, authenticatedRoute(world, apply));
    app.get(
      `${path}reward_coupon/list`,
      authenticatedRoute(world, (context) => ({ coupons: ownCoupons(context).map(couponToWire(context)) })),
    );
    app.post(`${path}reward_coupon/redeem`, authenticatedRoute(world, redeem));
    app.get(
      `${path}reward_coupon/available_amount`,
      authenticatedRoute(world, (context) => {
        const now = context.exchange.events.now();
        const redeemableCoupons = ownCoupons(context).filter(
          ({ isRedeemed, endTime }) => !isRedeemed && endTime > now,
        );
        return { amount: formatMoney(sumOf(redeemableCoupons, ({ reward }) => reward)) };
      }),
    );
  },
};

const fundToWire = ({ id, amount, left, rate, time, endTime, isTakenBack }: TrialFund) => ({
  request_id: id,
  coin: trialCoin,
  amount: formatMoney(amount),
  remaining_amount: formatMoney(left),
  discount_rate: formatMoney(rate),
  status: left ? 'ACTIVE' : isTakenBack ? 'RECYCLED' : 'USED',
  create_time: time,
  expire_time: endTime,
});

const eventToWire = ({ time, type, position, amount, left }: TrialEvent) => ({
  event_type: type,
  // Symbols have another format in this response.
  symbol: position?.pair.symbol.toLowerCase().replace(/^(.+)\.perp\/(.+)$/, '$1_$2_perp') ?? '',
  coin: trialCoin,
  amount: formatMoney(amount),
  remaining_amount: formatMoney(left),
  timestamp: time,
});

const fundsOf = ({ world, userId }: RequestContext) => stateOf(world).funds.of(userId);

/** Adds routes about trial funds in the futures account to the futures service. */
export const registerTrialMoney = (
  get: (path: string, handler: (context: RequestContext) => unknown) => void,
) => {
  get('/trial/balance', ({ world, exchange, userId }) => {
    const remaining = stateOf(world).funds.leftOf(userId);
    const transferable = formatMoney(exchange.positions.availableOf(userId, trialCoin));
    return {
      balances: remaining ? [{ coin: trialCoin, trial_amount: formatMoney(remaining), transferable }] : [],
    };
  });
  get('/trial/all_records', (context) => {
    const { limit = 10, end_time = Infinity } = context.query;
    const earlierFunds = fundsOf(context).filter(({ time }) => time < Number(end_time));
    return { records: earlierFunds.toReversed().slice(0, Number(limit)).map(fundToWire) };
  });
  get('/trial/used_details', (context) => {
    const fund = fundsOf(context).find(({ id }) => id === context.query.request_id);
    return pageOf(context, 'events', fund?.events ?? [], eventToWire);
  });
};
