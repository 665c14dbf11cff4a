import { accountInfo } from '@/account/state/accountInfo';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { MainTabRouterName } from '@/base/route/names';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getRemoteSwitch } from '@/network/report/remoteConfig';
import { Report } from '@/network/report/Report';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

const { KEY_FAVOR_SYMBOLS_LIST } = LocalStorageKey;
const switchName = 'app_ws_pre_init';

/** Stores the remote switch and the favourites, as they are not loaded yet when the app starts. */
const saveForNextRun = () => {
  const { favoriteSymbols } = accountInfo.read();
  if (favoriteSymbols) StorageUtils.setObject(KEY_FAVOR_SYMBOLS_LIST, favoriteSymbols.map(getSymbolKey));
  // Don't overwrite the switch in debug mode, where testers change it manually.
  if (!Constants.debugSettingEnabled) StorageUtils.setBoolean(switchName, getRemoteSwitch(switchName));
};

/** Reports how the app has started, to compare the time until the first prices. */
const reportFlag = (type: string, value: boolean) =>
  Report.customReport({ op: 'TickerPerf', type, params: [{ name: 'value', value: String(value) }] });

/** Subscribes to the favourites' prices at startup, before a page needs them, if the remote switch is on. */
export const subscribeFavouritesEarly = () => {
  getTradeDependencyInstance().appState.subscribe((state) => {
    if (state === AppState.backToBackground) saveForNextRun();
  });
  userChange$.subscribe(() => StorageUtils.remove(KEY_FAVOR_SYMBOLS_LIST));
  const favourites = StorageUtils.getObject<unknown>(KEY_FAVOR_SYMBOLS_LIST);
  const isEnabled = StorageUtils.getBoolean(switchName) === true;
  const { homeMain, main } = initialRouteNameInfo;
  reportFlag('isInitRouteMarket', homeMain === 'main' && main === MainTabRouterName.MARKET);
  reportFlag('isWsPreInit', isEnabled);
  if (!isEnabled) return;
  const hasFavourites = Array.isArray(favourites) && favourites.length > 0;
  reportFlag('preSubSymbols', hasFavourites);
  // Opens the connection, also if there are no favourites.
  const socket = getTickerSocket();
  if (!hasFavourites) return;
  const pairs = favourites.map((symbol) => {
    const [base = '', quote = ''] = String(symbol).split('/');
    return { base, quote };
  });
  // Subscribed until the app ends. The listener is empty, as the socket caches the prices, and pages read them there.
  socket.follow(pairs, () => {});
};
