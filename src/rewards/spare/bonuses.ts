import { registerAndCollect } from '@/rewards/bonuses/taskResults';

// Unused code that must stay: no page needs it.

/** Like `bonusTaskRegisterAndCollect`, for check-in tasks. */
export const bonusCheckInTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId, 'checkIn');

/** Alias for modules that already have another `BonusStatus`. */
export { BonusStatus as BotBonusStatus } from '@/rewards/bonuses/terms';
