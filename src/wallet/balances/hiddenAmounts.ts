import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/network/store/LocalStorage';
import { readNow } from '@/network/store/readNow';

/** A choice that stays on the phone. It is read before the first figure is drawn: what was hidden isn't seen for a moment. */
const createStoredSwitch = (key: string) => {
  const isOn = createLiveValue(readNow(LocalStorage.get(key)) === '1');
  const toggle = () => {
    isOn.set(!isOn.get());
    LocalStorage.set(key, isOn.get() ? '1' : '0');
  };
  return { use: isOn.use, toggle };
};

const amounts = createStoredSwitch('KEY_ASSETS_HIDDEN');
/** Whether the user doesn't want others to read amounts over the shoulder. */
export const useHiddenAmounts = amounts.use;
export const toggleAmounts = amounts.toggle;

export const mask = '****';

const smallBalances = createStoredSwitch('KEY_SMALL_BALANCES_HIDDEN');
/** Whether lists of coins leave out those that are worth next to nothing. */
export const useHiddenSmallBalances = smallBalances.use;
export const toggleSmallBalances = smallBalances.toggle;
