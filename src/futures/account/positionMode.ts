import { useEffect } from 'react';
import { combineLatest, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { usePartOfUserValue } from '@/base/store/userValue';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { changeFutures, FutureAccountType, queryFutures, requireRows } from '@/futures/requests';
import { toEnumValue, toRecordOrEmpty } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { StorageUtils } from '@/network/store/StorageUtils';
import { tradeError } from '@/order/errors/tradeErrors';
import { OrderPositionMode } from '@/order/terms';
import {
  accountLockKey,
  customAssets,
  getCustomAssetsObservable,
  refreshAccountDetail,
} from './futuresAccount';

const hasOpenOrders = (path: string, listName: string, extraParams: Fields = {}) =>
  queryFutures(path, { accountType: FutureAccountType, symbol_type: 'PERP', limit: 1, ...extraParams }).pipe(
    map((response) => requireRows(response, listName).length > 0),
  );

/** Whether the futures account has open orders or trigger orders. */
export const checkActiveOrder = (): Observable<boolean> =>
  combineLatest([
    hasOpenOrders('/orders/active', 'orders'),
    // Take-profits and stop-losses don't count: they end with their position or order.
    hasOpenOrders('/smart_trigger/active', 'triggers', { trigger_function: 'NORMAL' }),
  ]).pipe(map((results) => results.includes(true)));

/** Switches between one position per pair and hedge mode. Only possible without positions and open orders. */
export const setPositionMode = (
  mode: OrderPositionMode,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
) =>
  change({
    lockKey: accountLockKey,
    kind: 'futures.positionMode',
    choice: mode,
    precondition: noPrecondition('sets the chosen mode, whichever it was'),
    steps: async (requestedMode, { askUser, send }) => {
      // Asks nothing here: `askUser` stops the change if the user leaves the page while the account is loading.
      const waitOnPage = askUser;
      const { positionMode, hasPositions } = await waitOnPage(getCustomAssetsObservable());
      if (positionMode === requestedMode) return true;
      if (hasPositions || (await firstValueFrom(checkActiveOrder())))
        throw tradeError('TRADE_CHANGED_POSITION_MODE_FAILURE');
      await send<unknown>(
        (requestId) =>
          changeFutures('/account/position_mode', { position_mode: requestedMode }, { requestId }),
        // After a lost response: emits the account only if it has the requested mode.
        () =>
          queryFutures('/account').pipe(
            filter(
              (response) =>
                toEnumValue(OrderPositionMode, toRecordOrEmpty(response).position_mode) === requestedMode,
            ),
          ),
      );
      refreshAccountDetail();
      return true;
    },
    onOutcome,
  });

/** `active`: whether to load the account and follow its changes. Undefined until it has loaded. */
export const usePositionMode = (active = true): OrderPositionMode | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.positionMode, active);

/** Returns the last known mode of this device while the account loads, so that forms don't change their layout. */
export const useLastPositionMode = (active: boolean): OrderPositionMode | undefined => {
  const currentMode = usePositionMode(active);
  const key = `${LocalStorageKey.KEY_FUTURES_POSITION_MODE}/${useAccountInfoUserId()}`;
  useEffect(() => {
    if (currentMode) StorageUtils.setString(key, currentMode);
  }, [key, currentMode]);
  if (currentMode || !active) return currentMode;
  // Only the hedge mode (`OPENCLOSE`) has another layout: without a value, forms use the one-way mode.
  return StorageUtils.getString(key) === 'OPENCLOSE' ? 'OPENCLOSE' : undefined;
};
