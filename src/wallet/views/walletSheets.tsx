import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { TransferFormProps } from '@/wallet/transfer/transfer';

// Sheets that any page can open. They are loaded at the first tap. `openSheet` is like `appSheet.push`, but has more options.

/** Transfer between the user's accounts. */
export const showTransferSheet = (props: TransferFormProps = {}) =>
  appSheet.push({
    content: lazySheet(() => import('@/wallet/screens/transfer/TransferSheet'), props),
  });

/** Deposit methods. `from`: the page that opens the sheet, for analytics. */
export const showDepositSheet = (from: string) =>
  appSheet.push({
    content: lazySheet(() => import('@/wallet/screens/transfer/FiatDepositSheetView'), { from }),
  });

/** Ways to send coins to others. */
export const showSendSheet = () =>
  appSheet.push({
    content: lazySheet(() => import('@/wallet/screens/transfer/SendSheet'), {}),
  });

/** Coins that the exchange has frozen. */
export const showUnfreezeSheet = () =>
  openSheet(
    lazySheet(() => import('@/wallet/screens/unfreeze/UnfreezeSheet'), {}),
    { scrollingHeight: '80%' },
  );
