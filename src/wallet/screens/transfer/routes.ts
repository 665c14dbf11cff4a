import type { TransferAccountType } from '@/wallet/transfer/transfer';

declare module '@/base/route/params' {
  interface RouteParams {
    /**
     * Initial coin and source account. With `isOnTheWay`, the page closes after the transfer, as the previous page needs the
     * coins.
     */
    FutureAccountCoinTransfer:
      | { coin?: string; from?: TransferAccountType; isOnTheWay?: boolean }
      | undefined;
  }
}
