import { startWith, switchMap } from 'rxjs';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { poll } from '@/network/request/ask';
import { AssetAPILib } from './AssetAPILib';
import type { BalanceSnapshotV2 } from './balanceRows';
import { refreshes } from './fullBalance';

/** Everything that the user holds, by account. */
export const snapshots = createUserValue<BalanceSnapshotV2>(() =>
  refreshes.pipe(
    startWith(undefined),
    switchMap(() => poll(5000, AssetAPILib.getBalanceV2$)),
  ),
);

/** The coins of the futures account, with what its positions keep and have gained; nothing before that is known. */
export const useTraderBalances = (isActive = true) => useUserValue(snapshots, isActive)?.traderAccount;
