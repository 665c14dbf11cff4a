import { appSheet, openSheet } from '@/component/sheet/appSheet';
import type { WalletCoin } from '@/wallet/terms';
import { CoinPickerPage } from './CoinPickerPage';

export const chooseCoin = (rows: readonly WalletCoin[], onChoose: (coin: string) => void) =>
  openSheet(
    <CoinPickerPage
      rows={rows}
      onChoose={(coin) => {
        appSheet.dismissAll();
        onChoose(coin);
      }}
    />,
    { scrollingHeight: '90%' },
  );
