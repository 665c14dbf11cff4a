import { stringEnum } from '@/network/stringEnum';

// Values of the bonus service.

/** States of past bonuses. `uncollect_expired`: the user never collected it. */
export const BonusRecordStatus = stringEnum('used', 'expired', 'uncollect_expired');
/** A bonus is collected first, and can then be used for one order. `un_use`: collected, but not used yet. */
export const BonusStatus = { ...stringEnum('un_collect', 'un_use'), ...BonusRecordStatus };

/** Purposes of bonuses: the first two are for futures grid bots, the last one is for one-click positions. */
export const BonusSupportType = stringEnum(
  'copy_future_grid',
  'future_grid_competition_s8',
  'open_futures_lite',
);
export type BonusSupportType = keyof typeof BonusSupportType;

/** Groups of bonuses on the balances page. */
export enum BonusType {
  /** For futures grid bots. */
  BOT,
  /** For one-click positions. */
  MANUAL,
}

/** Reasons why a bonus can't be collected. `taskErrors.ts` has their texts and buttons. */
export const BotBonusFailReason = stringEnum(
  'exist_not_used_bonus',
  'exist_not_collect_bonus',
  'need_kyc',
  'need_deposit',
  'in_black_regions',
  'only_invited',
  'first_deposit_not_enough',
  'cumulative_deposit_not_enough',
);

/** Reasons why a user can't take part in a task. */
export const BonusRegisterFailedReason = stringEnum(
  'only_newly_user',
  'only_invited',
  'only_no_future_traded',
  'task_time_invalid',
);

/** Deposits that are required for a bonus. */
export const BonusConditionType = stringEnum('deposit_first', 'deposit_cumulative');
export type BonusConditionType = keyof typeof BonusConditionType;

/** Buttons on the sheets for bonuses. `bonusButtons` has their labels and actions. */
export const EBonusButtonType = stringEnum(
  'cancel',
  'support',
  'gotIt',
  'goForBill',
  'gotoOrderDetails',
  'bonusDetail',
  'gotoKycPage',
  'goToDeposit',
  'register',
);
export type EBonusButtonType = keyof typeof EBonusButtonType;
