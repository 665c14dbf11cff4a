import { MainTabRouterName } from '@/base/route/names';
import type { HomeMainName } from '@/base/route/openHome';
import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { useStr } from '@/base/texts/translate';
import { currentValueOf } from '@/network/store/currentValueOf';
import { Constants } from '@/platform/build/constants';

const selectedTab = createLiveValue(currentValueOf(LocalStorage.getAppDefaultTab()));
const useSelectedTab = selectedTab.use;
/** 'main' is the exchange with its tabs, 'TrelmMain' the on-chain wallet. */
const selectedHome = createLiveValue(currentValueOf(LocalStorage.getAppDefaultMain()));

const setHome = (home: HomeMainName) => {
  LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_MAIN, home);
  selectedHome.set(home);
};

const chooseTab = (tab: MainTabRouterName) => {
  LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_TAB, tab);
  selectedTab.set(tab);
  setHome('main');
};

/** The tabs on which the app can open. `TRADE` contains bots, `TRADE_MANUAL` manual trading, and `ARBITRAGE` earn products. */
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

/** The tab that the user has chosen to start with. Undefined if there is none. */
export const useDefaultPageSetting = () => {
  const tab = useSelectedTab();
  return useDefaultPageOptions().find(({ key }) => key === tab);
};

/** All start pages: the tabs of the exchange, and the on-chain wallet, which the Dunra edition lacks. */
export const useStartPages = () => {
  const st = useStr();
  const isWallet = selectedHome.use() === 'TrelmMain';
  const tabs = useDefaultPageOptions();
  const tab = useDefaultPageSetting() ?? tabs[0];
  const pages = tabs.map(({ key, title }) => ({ id: key as string, title, choose: () => chooseTab(key) }));
  if (Constants.isDunra) return { pages, chosen: tab?.key };
  const wallet = { id: 'TrelmMain', title: st('wallet_account'), choose: () => setHome('TrelmMain') };
  return { pages: [...pages, wallet], chosen: isWallet ? wallet.id : tab?.key };
};
