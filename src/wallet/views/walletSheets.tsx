import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { TransferFormProps } from '@/wallet/transfer/transfer';

// Sheets that any page can open. They are loaded at the first tap.

/** Transfer between the user's accounts. */
export const showTransferSheet = (props: TransferFormProps = {}) =>
  appSheet.push({
    snapPoints: [380],
    content: lazySheet(() => import('@/wallet/screens/transfer/TransferSheet'), props),
  });

/** Deposit methods. */
export const showDepositSheet = (from: string) =>
  appSheet.push({
    snapPoints: [500],
    content: lazySheet(() => import('@/wallet/screens/transfer/FiatDepositSheetView'), { from }),
  });

/** Ways to send coins to others. */
export const showSendSheet = () =>
  appSheet.push({
    snapPoints: [420],
    content: lazySheet(() => import('@/wallet/screens/transfer/SendSheet'), {}),
  });

/** Coins that the exchange has frozen. */
export const showUnfreezeSheet = () =>
  appSheet.push({
    snapPoints: ['80%'],
    content: lazySheet(() => import('@/wallet/screens/unfreeze/UnfreezeSheet'), {}),
  });
