import { registerAndCollect } from '@/rewards/bonuses/taskResults';

// Spare: no page needs these today.

/** The same for a task of check-ins. */
export const bonusCheckInTaskRegisterAndCollect = (taskId: string) => registerAndCollect(taskId, 'checkIn');

/** The states of a bonus, for whoever has another `BonusStatus` already. */
export { BonusStatus as BotBonusStatus } from '@/rewards/bonuses/terms';
