import { map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { $st, type PlainMessageId, useStr } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import { propTradingStage } from '@/futures/propTrading/propTradingStage';
import {
  type Data,
  defineRecord,
  enumValue,
  enumWithDefault,
  flag,
  text,
  time,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

// Coupons for prop trading: users pay for a plan, and trade with the exchange's money.

/**
 * Effect of a coupon: `EXPERIENCE` is a free trial of a plan. The others lower its price, `DEDUCTION` by an amount of money, and
 * `DISCOUNT` by an amount or a percentage.
 */
export const COUPON_TYPE = {
  EXPERIENCE: 'EXPERIENCE',
  DEDUCTION: 'DEDUCTION',
  DISCOUNT: 'DISCOUNT',
} as const;

/** Difficulty of the trading plan. */
export const PlanMod = { NORMAL: 'NORMAL', HARD: 'HARD' } as const;

const toCoupon = defineRecord({
  couponId: text(),
  couponType: enumValue(COUPON_TYPE),
  planMod: enumWithDefault(PlanMod, PlanMod.NORMAL),
  amount: text(),
  coin: text(),
  endTime: time(),
  isCollected: flag(),
});
export type PropCoupon = ReturnType<typeof toCoupon>;

/** Texts of a coupon. */
export const useCouponTexts = ({ couponType, planMod, amount, coin, endTime }: PropCoupon) => {
  const st = useStr();
  const num = useNum();
  const { year_minute: date } = useDateFormatter();
  const titleOf = () => {
    if (couponType === 'unknown') return st('prop_coupon');
    // The amount of a discount can be a percentage.
    if (couponType === 'DISCOUNT') return st('offer_coupon_DISCOUNT');
    return st(`offer_coupon_${couponType}`, { amount: num(amount, { coin }) });
  };
  return {
    title: titleOf(),
    content: st(`offer_coupon_${planMod}`, { date: date(endTime) }),
  };
};

/** Texts for the reasons that the server sends. */
const errorTexts: Partial<Record<string, PlainMessageId>> = {
  TRADING_BOT_PROP_TRADING_NOT_COLLECT_TIME: 'offer_coupon_too_early',
  TRADING_BOT_PROP_TRADING_NEED_KYC: 'offer_coupon_identity',
  TRADING_BOT_PROP_TRADING_NOT_MEET_RULE: 'offer_coupon_rules',
  TRADING_BOT_PROP_TRADING_DUPLICATE_COLLECT: 'offer_coupon_twice',
  TRADING_BOT_PROP_TRADING_COUPON_COUNT_EMPTY: 'offer_coupon_none_left',
  TRADING_BOT_PROP_TRADING_COUPON_TASK_END: 'offer_coupon_over',
};

const urlOf = (action: string) => `${getHostConfig().activityApiHost}/prop_trading/coupon/auto/${action}`;

const PropTradingCouponApi = {
  queryingCouponsInfo: (data: Data = {}) =>
    Network.get({ url: urlOf('info'), data, authType: AuthType.Spot }),
  execClaimCouponCommand: (data: Data, requestId: string) =>
    Network.post({ url: urlOf('collect'), data, authType: AuthType.Spot, once: requestId }),
};

const readCoupon = () =>
  PropTradingCouponApi.queryingCouponsInfo().pipe(
    map((response) => {
      const { coupon } = toRecordOrEmpty(response);
      return isRecord(coupon) ? toCoupon(coupon) : null;
    }),
  );

/** The coupon that is currently offered; null if there is none. */
export const propCoupon: ServerQuery<PropCoupon | null> = {
  key: ['offers', 'propCoupon'],
  queryFn: readCoupon,
};

/** Collects the coupon. After a lost response, the coupon's own record shows whether the user has it. */
export const collectCoupon = ({ couponId }: PropCoupon) =>
  change({
    lockKey: 'offers/propCoupon',
    kind: 'home.collectCoupon',
    choice: { coupon_id: couponId },
    precondition: noPrecondition('collects a coupon once'),
    steps: async (choice, { send }) => {
      await send(
        (requestId) => PropTradingCouponApi.execClaimCouponCommand(choice, requestId).pipe(map(() => true)),
        () => readCoupon().pipe(map((coupon) => coupon?.isCollected || undefined)),
      );
    },
    onOutcome: (outcome) => {
      // The coupon may be used up, or the user collected it on another phone.
      void queries.refresh(propCoupon.key);
      void queries.refresh(propTradingStage.key);
      const { message } = outcome.status === 'rejected' && isRecord(outcome.error) ? outcome.error : {};
      const reason = typeof message === 'string' ? errorTexts[message] : undefined;
      if (reason) toast($st(reason), 4000);
      else reportOutcome($st('offer_coupon_collected'))(outcome);
    },
  });
