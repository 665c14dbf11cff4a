import { userChange$ } from '@/network/user/userChange';

export interface Ends {
  upper: string;
  lower: string;
}

/** What was typed for a pause, by the bot's id. Who looks something up first finds it again, until the bot has been paused. */
export const typedPause = new Map<string, Ends>();
userChange$.subscribe(() => typedPause.clear());
