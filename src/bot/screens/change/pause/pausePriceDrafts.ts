import { userChange$ } from '@/network/user/userChange';

/** Displayed prices at which a futures grid pauses. */
export interface PausePrices {
  upper: string;
  lower: string;
}

/** Prices that the user typed but hasn't sent yet, by the bot's id: closing the sheet doesn't discard them. */
export const pausePriceDrafts = new Map<string, Partial<PausePrices>>();
userChange$.subscribe(() => pausePriceDrafts.clear());
