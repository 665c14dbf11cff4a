import {
  decimalTextField,
  defineRecord,
  knownEnumValue,
  list,
  nested,
  numberOrNaN,
  optional,
  text,
  textWithDefault,
  time,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';

// Records of the benefits of cards, with the service's field names. Amounts and rates are texts, "NaN" if omitted. Rates are
// fractions, such as 0.05 for 5%.

const textOrEmpty = textWithDefault('');
const decimal = decimalTextField();
const optionalTime = optional(time());

/**
 * Friends whom the user has invited to order a physical card. `applied_count` have ordered it, `received_count` have confirmed
 * its arrival. Only the latter count for the `goal`.
 */
export const toInviteInfo = defineRecord({
  invite_code: textOrEmpty,
  goal: numberOrNaN(),
  invited_count: numberOrNaN(),
  applied_count: numberOrNaN(),
  received_count: numberOrNaN(),
  list: list(
    defineRecord({
      uid: textOrEmpty,
      status: knownEnumValue(stringEnum('INVITED', 'APPLIED', 'RECEIVED')),
      create_at: time(),
    }),
  ),
});
export type InviteInfo = ReturnType<typeof toInviteInfo>;

/** Interest on the balance of a card. */
export const toCardProfit = defineRecord({
  coin: textOrEmpty,
  total: decimal,
  yesterday: decimal,
  apr: decimal,
  /** Time of the next payout. */
  next_time: time(),
});

/** Interest and balance of a card on one day. */
export const toDayProfit = defineRecord({
  /** A day in UTC, "2026-12-24". Show it unchanged. */
  date: textOrEmpty,
  coin: textOrEmpty,
  profit: decimal,
  balance: decimal,
  apr: decimal,
});
export type DayProfit = ReturnType<typeof toDayProfit>;

export const toRebate = defineRecord({
  id: textOrEmpty,
  txn_id: textOrEmpty,
  /** Rebates are taken back after a refund. Undefined if the service omits it. */
  direction: {
    from: 'side',
    read: (value): 'paid' | 'takenBack' | undefined => {
      if (value === undefined) return undefined;
      return value === 'OUT' ? 'paid' : 'takenBack';
    },
  },
  rebate: decimal,
  coin: textOrEmpty,
  merchant_name: textOrEmpty,
  create_at: time(),
});
export type CardRebate = ReturnType<typeof toRebate>;

/** A task that raises the yearly rate of a card's balance. PROCESS: the current one. BLOCK: not available yet. */
export const toAprTask = defineRecord({
  task_id: textOrEmpty,
  state: knownEnumValue(stringEnum('FINISHED', 'PROCESS', 'BLOCK')),
  title: textOrEmpty,
  content: textOrEmpty,
  /** Yearly rates before and after the task is completed. */
  base_apr: decimal,
  apr: decimal,
  /** The user's progress, and the value that completes the task. */
  current: decimal,
  target: decimal,
});
export type AprTask = ReturnType<typeof toAprTask>;

/** Benefits that the user redeems for credits: so far only the pass for airport lounges. The service calls them equities. */
export const EquityType = stringEnum('PRIORITY_PASS');
export type EquityType = keyof typeof EquityType;
export const toEquity = defineRecord({
  equity_id: textOrEmpty,
  /** Price in credits. */
  need_points: numberOrNaN(),
  /** Number of the user's redemptions. */
  cur_exchange_times: numberOrNaN(),
});
export type Equity = ReturnType<typeof toEquity>;

/** The code is worth money: keep it only in the visible page. */
export const toBenefitCode = defineRecord({ redeem_code: textOrEmpty, expire_at: optionalTime, url: text() });
export type BenefitCode = ReturnType<typeof toBenefitCode>;

export const TripCategory = stringEnum(
  'FLIGHT_TICKET',
  'INTERNATIONAL_FLIGHT',
  'FLIGHT_HOTEL_PACKAGE',
  'HOTEL',
);
export type TripCategory = keyof typeof TripCategory;
/** A booked flight or hotel, with its cashback. */
export const toTripOrder = defineRecord({
  order_id: textOrEmpty,
  status: knownEnumValue(stringEnum('PENDING', 'CONFIRMED', 'PAID', 'CANCELLED')),
  title: textOrEmpty,
  order_amount: decimal,
  order_currency: textOrEmpty,
  create_at: time(),
  finish_at: optionalTime,
  cashback_at: optionalTime,
  /** Undefined if omitted, which `useCashBackAmount` treats as 0. */
  cashback_amount: text(),
  /** `sub_biz_category`: set for extras of a booking, such as a seat. */
  extra_data: nested(defineRecord({ biz_category: knownEnumValue(TripCategory), sub_biz_category: text() })),
});
export type TripOrder = ReturnType<typeof toTripOrder>;

export interface BookingWithCashback {
  extra_data?: Partial<TripOrder['extra_data']> | null;
  cashback_amount?: string | number;
}

/** Whether a booking is an extra, such as a seat, without cashback of its own. */
export const hasNoCashback = ({ extra_data, cashback_amount }: BookingWithCashback): boolean =>
  Boolean(extra_data?.sub_biz_category) && !(Number(cashback_amount) > 0);
