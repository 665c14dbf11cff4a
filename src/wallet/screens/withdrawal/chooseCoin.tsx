import { appSheet } from '@/component/sheet/appSheet';
import type { WalletCoin } from '@/wallet/terms';
import { CoinPickerPage } from './CoinPickerPage';

export const chooseCoin = (rows: readonly WalletCoin[], onChoose: (coin: string) => void) =>
  appSheet.push({
    snapPoints: ['90%'],
    content: (
      <CoinPickerPage
        rows={rows}
        onChoose={(coin) => {
          appSheet.dismissAll();
          onChoose(coin);
        }}
      />
    ),
  });
