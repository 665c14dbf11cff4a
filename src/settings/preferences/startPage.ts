import { MainTabRouterName } from '@/base/route/names';
import { createLiveValue } from '@/base/store/liveValue';
import { useStr } from '@/base/texts/translate';
import { LocalStorage } from '@/network/store/LocalStorage';
import { readNow } from '@/network/store/readNow';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

const chosen = createLiveValue(readNow(LocalStorage.getAppDefaultTab()));
const useChosen = chosen.use;

export const chooseStartPage = (tab: MainTabRouterName) => {
  LocalStorage.set(LocalStorageKey.KEY_APP_DEFAULT_TAB, tab);
  chosen.set(tab);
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
