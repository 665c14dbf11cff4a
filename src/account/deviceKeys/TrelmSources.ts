/** The pages of the on-chain wallet that need to know whether the phone can confirm. */
export const TrelmSources = [
  'WalletAccountSwapPage',
  'WalletDepositPage',
  'WalletWithdrawSelectCoinPage',
  'WalletWithdrawPage',
  'TrelmMain',
  'tlerm_my_wallet',
] as const;
