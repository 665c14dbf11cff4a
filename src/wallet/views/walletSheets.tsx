import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { TransferFormProps } from '@/wallet/transfer/transfer';

// Sheets of the wallet that any page may open. Their code comes with the first tap.

/** Moves coins between the user's own accounts. */
export const showTransferSheet = (props: TransferFormProps = {}) =>
  appSheet.push({
    snapPoints: [380],
    content: lazySheet(() => import('@/wallet/screens/transfer/TransferSheet'), props),
  });

/** The ways in which money gets into the account. */
export const showDepositSheet = (from: string) =>
  appSheet.push({
    snapPoints: [500],
    content: lazySheet(() => import('@/wallet/screens/transfer/FiatDepositSheetView'), { from }),
  });

/** The ways in which money gets to somebody else. */
export const showSendSheet = () =>
  appSheet.push({
    snapPoints: [420],
    content: lazySheet(() => import('@/wallet/screens/transfer/SendSheet'), {}),
  });

/** What the exchange holds back, above the page that has told of it. */
export const showUnfreezeSheet = () =>
  appSheet.push({
    snapPoints: ['80%'],
    content: lazySheet(() => import('@/wallet/screens/unfreeze/UnfreezeSheet'), {}),
  });
