import { named } from '@/network/named';

// The words of the bonus service.

/** Where a bonus stands: it is collected first, and then pays for one order. */
export const BonusStatus = named('un_collect', 'un_use', 'used', 'expired');
/** What has become of one. */
export const BonusRecordStatus = named('used', 'expired', 'uncollect_expired');

/** What a bonus can be used for. */
export const BonusSupportType = named('copy_future_grid', 'future_grid_competition_s8', 'open_futures_lite');
export type BonusSupportType = keyof typeof BonusSupportType;

/** In the order in which a summary lists them. */
export enum BonusType {
  BOT,
  MANUAL,
}

/** Why a bonus cannot be collected. */
export const BotBonusFailReason = named(
  'exist_not_used_bonus',
  'exist_not_collect_bonus',
  'need_kyc',
  'need_deposit',
  'in_black_regions',
  'only_invited',
  'first_deposit_not_enough',
  'cumulative_deposit_not_enough',
);

/** Why an account cannot be registered for a task. */
export const BonusRegisterFailedReason = named(
  'only_newly_user',
  'only_invited',
  'only_no_future_traded',
  'task_time_invalid',
);

/** What has to be deposited before a bonus is given. */
export const BonusConditionType = named('deposit_first', 'deposit_cumulative');
export type BonusConditionType = keyof typeof BonusConditionType;

/** What a sheet about a bonus offers to do. */
export const EBonusButtonType = named(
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
