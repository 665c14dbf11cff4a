import { named } from '@/network/named';

/** The kinds of balance that a user has. */
export const MyWalletBalanceTypeName = named(
  'all',
  'spot',
  'future',
  'fund',
  'financialAccount',
  'tradeAccount',
);
export type MyWalletBalanceTypeName = keyof typeof MyWalletBalanceTypeName;
