import { LocalStorage } from '@/base/store/LocalStorage';

/** Storage keys of followed wallets and tokens, and of the user's names for wallets. */
export const followKeys = {
  wallets: 'SWAP_FOLLOW_SUBSCRIPTION_CACHE',
  tokens: 'TOKEN_FOLLOW_SUBSCRIPTION_CACHE',
  names: 'SWAP_CUSTOM_NAME_CACHE',
} as const;

/** Storage key of the transactions that were sent from this device. */
export const sentTransactionsKey = 'TRELM_SENT_TRANSACTIONS';

/** Called when the user changes, as this data belongs to the previous one. */
export const clearTrelmData = (): void => {
  for (const key of [...Object.values(followKeys), sentTransactionsKey]) LocalStorage.removeItem(key);
};
