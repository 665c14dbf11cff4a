import { MainTabRouterName } from '@/base/route/names';
import type { HomeMainName } from '@/base/route/openHome';
import { createLiveValue } from '@/base/store/liveValue';
import { useStr } from '@/base/texts/translate';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/build/constants';

const chosen = createLiveValue(currentValueOf(LocalStorage.getAppDefaultTab()));
const useChosen = chosen.use;
const chosenHome = createLiveValue(currentValueOf(LocalStorage.getAppDefaultMain()));

const setHome = (home: HomeMainName) => {
  LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_MAIN, home);
  chosenHome.set(home);
};

const chooseTab = (tab: MainTabRouterName) => {
  LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_TAB, tab);
  chosen.set(tab);
  setHome('main');
};

/** The pages that the app can open on. */
export const useDefaultPageOptions = () => {
  const st = useStr();
  return [
    { key: MainTabRouterName.VELKOR, title: st('tabBar_velkor') },
    { key: MainTabRouterName.MARKET, title: st('tabBar_market') },
    { key: MainTabRouterName.TRADE, title: st('bc_bot') },
    { key: MainTabRouterName.TRADE_MANUAL, title: st('tabBar_trade') },
    { key: MainTabRouterName.ARBITRAGE, title: st('tabBar_arbitrage_1') },
  ];
};

/** The one that the user has chosen. */
export const useDefaultPageSetting = () => {
  const tab = useChosen();
  return useDefaultPageOptions().find(({ key }) => key === tab);
};

/** All that the app can open on: a tab of the exchange, or the wallet on the chain, which the sister edition lacks. */
export const useStartPages = () => {
  const st = useStr();
  const isWallet = chosenHome.use() === 'TrelmMain';
  const tabs = useDefaultPageOptions();
  const tab = useDefaultPageSetting() ?? tabs[0];
  const pages = tabs.map(({ key, title }) => ({ id: key as string, title, choose: () => chooseTab(key) }));
  if (Constants.isDunra) return { pages, chosen: tab?.key };
  const wallet = { id: 'TrelmMain', title: st('wallet_account'), choose: () => setHome('TrelmMain') };
  return { pages: [...pages, wallet], chosen: isWallet ? wallet.id : tab?.key };
};
