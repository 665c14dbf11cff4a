import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { TransferAccountType } from '@/wallet/transfer/transfer';

// Spare: no page uses this at present.

/** Transfers USDT from the futures account to the account that pays for bots. */
export const useUSDTSheetByTraderToBot =
  ({ quote }: { quote: string }) =>
  (amount: string) =>
    appSheet.push({
      content: lazySheet(() => import('@/wallet/screens/transfer/TransferSheet'), {
        coin: 'USDT',
        // The required amount is in the bot's quote coin.
        amount: quote === 'USDT' ? amount : undefined,
        from: TransferAccountType.TRADER_ACCOUNT,
        isFixed: true,
      }),
    });
