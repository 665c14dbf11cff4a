import { useEffect } from 'react';
import { combineLatest, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePartOfUserValue } from '@/base/store/userValue';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { changeFutures, FutureAccountType, queryFutures, requireRows } from '@/futures/requests';
import { toEnumValue, toRecordOrEmpty } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { tradeError } from '@/order/errors/tradeErrors';
import { OrderPositionMode } from '@/order/terms';
import {
  accountLockKey,
  customAssets,
  getCustomAssetsObservable,
  refreshAccountDetail,
} from './futuresAccount';

const hasOpenOrders = (path: string, name: string, more: Fields = {}) =>
  queryFutures(path, { accountType: FutureAccountType, symbol_type: 'PERP', limit: 1, ...more }).pipe(
    map((reply) => requireRows(reply, name).length > 0),
  );

/** Whether the futures account has open orders or trigger orders. */
export const checkActiveOrder = (): Observable<boolean> =>
  combineLatest([
    hasOpenOrders('/orders/active', 'orders'),
    // Take-profits and stop-losses don't count: they end with their position or order.
    hasOpenOrders('/smart_trigger/active', 'triggers', { trigger_function: 'NORMAL' }),
  ]).pipe(map((found) => found.includes(true)));

/** Switches between one position per pair and hedge mode. Only possible without positions and open orders. */
export const setPositionMode = (
  mode: OrderPositionMode,
  tell: (outcome: ChangeOutcome) => void = reportOutcome(),
) =>
  change({
    lockKey: accountLockKey,
    kind: 'futures.positionMode',
    choice: mode,
    precondition: noPrecondition('sets the chosen mode, whichever it was'),
    steps: async (chosen, { askUser, send }) => {
      const { positionMode, hasPositions } = await askUser(getCustomAssetsObservable());
      if (positionMode === chosen) return true;
      if (hasPositions || (await firstValueFrom(checkActiveOrder())))
        throw tradeError('TRADE_CHANGED_POSITION_MODE_FAILURE');
      await send<unknown>(
        (once) => changeFutures('/account/position_mode', { position_mode: chosen }, { once }),
        () =>
          queryFutures('/account').pipe(
            filter(
              (reply) => toEnumValue(OrderPositionMode, toRecordOrEmpty(reply).position_mode) === chosen,
            ),
          ),
      );
      refreshAccountDetail();
      return true;
    },
    onOutcome: tell,
  });

/** Undefined while loading. */
export const usePositionMode = (active = true): OrderPositionMode | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.positionMode, active);

/** Returns the last known mode of this device while the account loads, so that forms don't change their layout. */
export const useLastPositionMode = (active: boolean): OrderPositionMode | undefined => {
  const told = usePositionMode(active);
  const key = `${LocalStorageKey.KEY_FUTURES_POSITION_MODE}/${useAccountInfoUserId()}`;
  useEffect(() => {
    if (told) StorageUtils.setString(key, told);
  }, [key, told]);
  if (told || !active) return told;
  return StorageUtils.getString(key) === 'OPENCLOSE' ? 'OPENCLOSE' : undefined;
};
