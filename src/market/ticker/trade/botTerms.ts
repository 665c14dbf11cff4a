import { named } from '@/network/named';

/** Where a bot bonus stands. The server knows further states. */
export const BotBonusStatus = named('un_use');

/** Why a bonus cannot be claimed. */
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

/** Why an account cannot be registered for a bonus. */
export const BonusRegisterFailedReason = named(
  'only_newly_user',
  'only_invited',
  'only_no_future_traded',
  'task_time_invalid',
);

/** What a running bot's trigger price does. */
export const BotTriggerPriceType = named('stop-profit', 'stop-loss');

/** How much a price may slip: in the range that is recommended for each coin, or by one fixed value. */
export enum SlippageType {
  AI = 'AI',
  MANUAL = 'MANUAL',
}
