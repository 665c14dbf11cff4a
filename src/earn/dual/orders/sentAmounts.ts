import { userChange$ } from '@/network/user/userChange';

/** Amounts of orders placed in this session, by id. Their records contain the full amount only after they are filled. */
export const sentAmounts = new Map<string, string>();
userChange$.subscribe(() => sentAmounts.clear());
