import { userChange$ } from '@/network/user/userChange';

export interface Ends {
  upper: string;
  lower: string;
}

/** Prices that the user typed but hasn't sent yet, by the bot's id: closing the sheet doesn't discard them. */
export const typedPause = new Map<string, Partial<Ends>>();
userChange$.subscribe(() => typedPause.clear());
