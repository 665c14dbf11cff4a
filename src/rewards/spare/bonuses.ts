import { registerAndCollect } from '@/rewards/bonuses/taskResults';

// Spare: not used by any page at present.

/** Like `bonusTaskRegisterAndCollect`, for check-in tasks. */
export const bonusCheckInTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId, 'checkIn');

/** Alias for modules that already have another `BonusStatus`. */
export { BonusStatus as BotBonusStatus } from '@/rewards/bonuses/terms';
