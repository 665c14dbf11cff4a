import { accountInfo } from '@/account/state/accountInfo';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getRemoteSwitch } from '@/network/report/remoteConfig';
import { Report } from '@/network/report/Report';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

const { KEY_FAVOR_SYMBOLS_LIST } = LocalStorageKey;
const switchName = 'app_ws_pre_init';

/** The servers' switches and the favourites arrive too late for the start: it goes by those of the last run. */
const keepForNextRun = () => {
  const { favoriteSymbols } = accountInfo.read();
  if (favoriteSymbols) StorageUtils.setObject(KEY_FAVOR_SYMBOLS_LIST, favoriteSymbols.map(getSymbolKey));
  // Testers turn it by hand.
  if (!Constants.debugSettingEnabled) StorageUtils.setBoolean(switchName, getRemoteSwitch(switchName));
};

/** With these marks, the times of the first prices can be compared. */
const mark = (type: string, value: boolean) =>
  Report.customReport({ op: 'TickerPerf', type, params: [{ name: 'value', value: String(value) }] });

/** Has the favourites' prices sent before a page needs them, for users who have the switch. */
export const initEarlyPrices = () => {
  getTradeDependencyInstance().appState.subscribe((state) => {
    if (state === AppState.backToBackground) keepForNextRun();
  });
  userChange$.subscribe(() => StorageUtils.remove(KEY_FAVOR_SYMBOLS_LIST));
  const favourites = StorageUtils.getObject<unknown>(KEY_FAVOR_SYMBOLS_LIST);
  const isEarly = StorageUtils.getBoolean(switchName) === true;
  mark('isWsPreInit', isEarly);
  if (!isEarly) return;
  const hasFavourites = Array.isArray(favourites) && favourites.length > 0;
  mark('preSubSymbols', hasFavourites);
  // To ask for it opens its connection, which serves whoever wants prices first.
  const socket = getTickerSocket();
  if (!hasFavourites) return;
  const pairs = favourites.map((symbol) => {
    const [base = '', quote = ''] = String(symbol).split('/');
    return { base, quote };
  });
  socket.follow(pairs, () => {});
};
