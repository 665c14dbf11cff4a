import { userChange$ } from '@/network/user/userChange';

/** How much was ordered from here, by investment: its record says that only once all of it is filled. */
export const sentAmounts = new Map<string, string>();
userChange$.subscribe(() => sentAmounts.clear());
