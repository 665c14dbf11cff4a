import { afterEach, expect, test, vi } from 'vitest';
import { TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL } from '@/account/state/favouriteList';
import { dispatch } from '@/base/store/store';
import { CloseCode } from '@/market/quotation/CloseCode';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { StorageUtils } from '@/network/store/StorageUtils';
import { notifyUserChange } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { subscribeFavouritesEarly } from './earlyPrices';

afterEach(() => {
  vi.unstubAllGlobals();
  getGlobalQuotationSocketMgr().close(CloseCode.ByPaused);
});

test("subscribes to the favourites' prices at startup if the remote switch is on", async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  // In debug mode, the remote switch isn't stored.
  vi.spyOn(Constants, 'debugSettingEnabled', 'get').mockReturnValue(false);
  const readSubscription = async () => {
    await Promise.resolve();
    return getGlobalQuotationSocketMgr().latestSubParamMap.get(SubscribeEventType.ticker);
  };
  const { appState } = getTradeDependencyInstance();
  dispatch(TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL, {
    favoriteSymbols: [{ exchange: 'velkor.v2', base: 'ETH', quote: 'BTC' }],
  });
  // Each call is a start of the app. It reads the switch and the favourites that were stored when the app last went to the
  // background.
  subscribeFavouritesEarly();
  appState.next(AppState.backToBackground);
  subscribeFavouritesEarly();
  expect(await readSubscription()).toBeUndefined();

  vi.stubGlobal('fetch', async () => Response.json({ app_ws_pre_init: true }));
  await initFirebaseRemoteConfig();
  appState.next(AppState.backToBackground);
  subscribeFavouritesEarly();
  expect(JSON.parse((await readSubscription()) ?? '').data).toEqual([
    { market: 'velkor.v2', base: 'ETH', quote: 'BTC' },
  ]);

  // Another user must not get the favourites of the last one.
  notifyUserChange();
  expect(StorageUtils.getObject('KEY_FAVOR_SYMBOLS_LIST')).toBeUndefined();
  // Without favourites, only the connection is opened.
  const open = vi.spyOn(getGlobalQuotationSocketMgr(), 'getTickerWebSocket');
  subscribeFavouritesEarly();
  expect(open).toHaveBeenCalledOnce();
});
