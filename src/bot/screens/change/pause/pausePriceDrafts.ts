import { userChange$ } from '@/network/user/userChange';

/** Displayed prices at which a futures grid pauses. */
export interface PausePrices {
  upper: string;
  lower: string;
}

/** Prices that the user typed but hasn't sent yet, by `draftKeyOf`: closing the sheet doesn't discard them. */
export const pausePriceDrafts = new Map<string, Partial<PausePrices>>();
/** Includes the prices that the bot has, so that a draft isn't used once they have changed. */
export const draftKeyOf = (id: string, { upper, lower }: PausePrices) => [id, upper, lower].join(' ');
userChange$.subscribe(() => pausePriceDrafts.clear());
