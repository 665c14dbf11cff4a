/*
 * Opens a coin picker for the given rows in a sheet and hands the picked coin to the caller.
 */
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { CoinPickerPage } from './CoinPickerPage';

export const chooseCoin = (rows: readonly ChainCoin[], onChoose: (coin: string) => void) =>
  openSheet(
    <CoinPickerPage
      rows={rows}
      onChoose={(coin) => {
        // Runs before `onChoose`, so that a sheet opened by that callback isn't dismissed as well.
        appSheet.dismissAll();
        onChoose(coin);
      }}
    />,
    { scrollingHeight: '90%' },
  );
