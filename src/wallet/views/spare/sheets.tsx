import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { TransferAccountType } from '@/wallet/transfer/transfer';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';

// Spare: no page shows these today.

/** Brings USDT from the futures account to where a bot of a quote coin is paid from. */
export const useUSDTSheetByTraderToBot =
  ({ quote }: { quote: string }) =>
  (amount: string) =>
    appSheet.push({
      snapPoints: [340],
      content: lazySheet(() => import('@/wallet/screens/transfer/TransferSheet'), {
        coin: 'USDT',
        amount: quote === 'USDT' ? amount : undefined,
        from: TransferAccountType.TRADER_ACCOUNT,
        isFixed: true,
      }),
    });

/** The exchange has moved the wallet of a coin: addresses from before lead nowhere. */
export const WalletSwitchTip = () => (
  <DwCoinAlertView type="error" tipText={useStr()('wallet_switch_tip_text')} />
);
