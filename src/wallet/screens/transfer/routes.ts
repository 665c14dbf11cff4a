import type { TransferAccountType } from '@/wallet/transfer/transfer';

declare module '@/base/route/params' {
  interface RouteParams {
    /**
     * The coin to begin with, the account that it comes from, and whether the user is on the way to something: the transfer
     * then leads back there.
     */
    FutureAccountCoinTransfer:
      | { coin?: string; from?: TransferAccountType; isOnTheWay?: boolean }
      | undefined;
  }
}
