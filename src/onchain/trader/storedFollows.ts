import { LocalStorage } from '@/network/store/LocalStorage';

/** Where the phone keeps whom and what the user follows, and their names for wallets. */
export const followKeys = {
  wallets: 'SWAP_FOLLOW_SUBSCRIPTION_CACHE',
  tokens: 'TOKEN_FOLLOW_SUBSCRIPTION_CACHE',
  names: 'SWAP_CUSTOM_NAME_CACHE',
} as const;

/** And what the transactions that were sent from here are about. */
export const sentKey = 'TRELM_SENT_TRANSACTIONS';

export const clearTrelmData = (): void => {
  for (const key of [...Object.values(followKeys), sentKey]) LocalStorage.removeItem(key);
};
