// Spare: not used by any page at present.

import { registerAndCollect } from '@/rewards/bonuses/taskResults';

/** Takes part in a daily check-in task and collects its bonus. For other tasks, use `bonusTaskRegisterAndCollect`. */
export const bonusCheckInTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId, 'checkIn');

/** Alias for modules that already have another `BonusStatus`. */
export { BonusStatus as BotBonusStatus } from '@/rewards/bonuses/terms';
