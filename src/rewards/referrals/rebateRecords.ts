import {
  decimalTextField,
  defineRecord,
  enumValue,
  flag,
  id,
  list,
  nested,
  numberOrNaN,
  numberOrUndefined,
  optionalNested,
  text,
  texts,
  textWithDefault,
  time,
} from '@/network/answer/fields';
import { type Product, RebateType } from './products';

// Records of the referral program: users invite friends with a link or code, and earn a share of the fees that these friends pay,
// the rebate. They can pass a part of it on to the friends.

/** Amounts are in USDT, at the prices of their day. `prep` stands for perpetual futures, `trelm` for the on-chain wallet. */
const totalFields = {
  rebate_total: decimalTextField(),
  spot_trade_total: decimalTextField(),
  prep_trade_total: decimalTextField(),
  /** Missing in responses of older servers, which include bots in `prep_trade_total`. */
  prep_bot_trade_total: text(),
  invite_count: numberOrNaN(),
  /** Friends with a recent deposit. `invite_deposit_count_all` also includes older deposits. */
  invite_deposit_count: numberOrNaN(),
  /** Friends whose trades have earned the user a rebate. */
  invite_rebate_count: numberOrNaN(),
};

export const readBaseInfo = defineRecord({
  current: nested(defineRecord({ ...totalFields, invite_deposit_count_all: numberOrNaN() })),
  /** Changes of yesterday alone. */
  yesterday: nested(defineRecord(totalFields)),
});
export type BaseInfo = ReturnType<typeof readBaseInfo>;

const readLevel = defineRecord({
  current_level_data: nested(
    defineRecord({
      /** Share of the fees that the user earns, as a fraction. Misspelled by the server. */
      level_ration: decimalTextField(),
      /** Trading volume of the invited friends in the last 30 days, which determines the rate. */
      trade_total: decimalTextField(),
    }),
  ),
});
export const readLevels = defineRecord({
  /** The user's level, such as "30" or "pro". */
  user_tag: textWithDefault(''),
  spot: nested(readLevel),
  prep: nested(readLevel),
  trelm: nested(readLevel),
  prep_bot: optionalNested(readLevel),
});
/** By product. The rate of futures bots can be missing. */
export type LevelInfo = Omit<ReturnType<typeof readLevels>, 'prep_bot'> & {
  prep_bot?: ReturnType<typeof readLevel>;
};

const shareFields = texts('param_ratio', 'prep_param_ratio', 'prep_bot_param_ratio', 'trelm_param_ratio');
/** Shares of their fees that invited friends get back, as fractions: 0.1 is 10%. */
export type RebateShares = { [Name in Product['shareField']]?: string };

/** An invitation code, its shares for the friends, and its results. */
export const readCode = defineRecord({
  ...shareFields,
  share_code: id(),
  /** 1 for the default code. */
  default: numberOrUndefined(),
  remark: textWithDefault(''),
  invite_count: numberOrNaN(),
  /** Number of invited friends who have traded. */
  trade_count: numberOrNaN(),
  rebate_total: decimalTextField(),
  create_time: time(),
  client_order_id: text(),
});
export type ShareCode = ReturnType<typeof readCode>;

const rebateTypeField = enumValue(RebateType, 'rebate_type');

/** All rebates of the user so far, by the kind of trade that they were paid for. */
export const readStat = defineRecord({
  total: decimalTextField(),
  kinds: list(
    defineRecord({ rebate_type: rebateTypeField, total: decimalTextField(), yesterday: decimalTextField() }),
  ),
});

/** Rebates of one day. */
export const readDay = defineRecord({
  /** Date in UTC, such as "2026-01-31". */
  date: textWithDefault(''),
  total: decimalTextField(),
  kinds: list(defineRecord({ rebate_type: rebateTypeField, value: decimalTextField() })),
});
export type RebateDay = ReturnType<typeof readDay>;

/** Results of one invitation link. */
export const readLink = defineRecord({
  share_code: id(),
  remark: textWithDefault(''),
  invite_count: numberOrNaN(),
  rebate_total: decimalTextField(),
});

export const readInvitee = defineRecord({
  user_id: id(),
  nickname: textWithDefault(''),
  register_time: time(),
  has_deposited: flag(),
  has_traded: flag(),
  rebate_total: decimalTextField(),
});
export type Invitee = ReturnType<typeof readInvitee>;

/** A single paid rebate. */
export const readRecord = defineRecord({
  rebate_id: id(),
  coin: textWithDefault(''),
  value: decimalTextField(),
  rebate_type: rebateTypeField,
  timestamp: time(),
});
export type RebateRecord = ReturnType<typeof readRecord>;
