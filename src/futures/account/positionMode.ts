import { useEffect } from 'react';
import { combineLatest, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePartOfUserValue } from '@/base/store/userValue';
import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { askFutures, changeFutures, FutureAccountType, rowsOf } from '@/futures/requests';
import { dataOf, toEnumValue } from '@/network/answer/fields';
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

const isWaiting = (path: string, name: string, more: Fields = {}) =>
  askFutures(path, { accountType: FutureAccountType, symbol_type: 'PERP', limit: 1, ...more }).pipe(
    map((reply) => rowsOf(reply, name).length > 0),
  );

/** Whether any order of the futures account still waits: in the market, or for a price. */
export const checkActiveOrder = (): Observable<boolean> =>
  combineLatest([
    isWaiting('/orders/active', 'orders'),
    // What guards a position or an order goes with it.
    isWaiting('/smart_trigger/active', 'triggers', { trigger_function: 'NORMAL' }),
  ]).pipe(map((found) => found.includes(true)));

/** One position a pair, or one for each direction. Only an account at rest can change that. */
export const setPositionMode = (
  mode: OrderPositionMode,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
) =>
  change({
    lockKey: accountLockKey,
    what: 'futures.positionMode',
    choice: mode,
    basis: reliesOnNothing('sets the chosen mode, whichever it was'),
    steps: async (chosen, { ask, send }) => {
      const { positionMode, hasPositions } = await ask(getCustomAssetsObservable());
      if (positionMode === chosen) return true;
      if (hasPositions || (await firstValueFrom(checkActiveOrder())))
        throw tradeError('TRADE_CHANGED_POSITION_MODE_FAILURE');
      await send<unknown>(
        (once) => changeFutures('/account/position_mode', { position_mode: chosen }, { once }),
        () =>
          askFutures('/account').pipe(
            filter((reply) => toEnumValue(OrderPositionMode, dataOf(reply).position_mode) === chosen),
          ),
      );
      refreshAccountDetail();
      return true;
    },
    tell,
  });

/** Nothing until the account is known. */
export const usePositionMode = (active = true): OrderPositionMode | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.positionMode, active);

/** The same for a form that must not move under a finger: until the account is known, as this phone has last seen it. */
export const useLastPositionMode = (active: boolean): OrderPositionMode | undefined => {
  const told = usePositionMode(active);
  const key = `${LocalStorageKey.KEY_FUTURES_POSITION_MODE}/${useAccountInfoUserId()}`;
  useEffect(() => {
    if (told) StorageUtils.setString(key, told);
  }, [key, told]);
  if (told || !active) return told;
  return StorageUtils.getString(key) === 'OPENCLOSE' ? 'OPENCLOSE' : undefined;
};
