import { createLiveValue } from '@/base/store/liveValue';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';

/** A choice that stays on the phone. It is read before the first figure is drawn: what was hidden isn't seen for a moment. */
const createStoredSwitch = (key: string) => {
  const stored = currentValueOf(LocalStorage.get(key));
  // Earlier versions wrote 1 and 0.
  const isOn = createLiveValue(stored === 'true' || stored === '1');
  const toggle = () => {
    isOn.set(!isOn.get());
    LocalStorage.set(key, String(isOn.get()));
  };
  return { use: isOn.use, toggle };
};

const hiddenKey = 'KEY_HIDE_BALANCE_NUMBER';
/** Where earlier versions kept that choice. */
const earlierKey = 'KEY_ASSETS_HIDDEN';
const earlier = currentValueOf(LocalStorage.get(earlierKey));
if (earlier !== undefined) {
  LocalStorage.set(hiddenKey, String(earlier === '1'));
  LocalStorage.removeItem(earlierKey);
}

const amounts = createStoredSwitch(hiddenKey);
/** Whether the user doesn't want others to read amounts over the shoulder. */
export const useHiddenAmounts = amounts.use;
export const toggleAmounts = amounts.toggle;

export const mask = '******';

const smallBalances = createStoredSwitch('KEY_SMALL_BALANCES_HIDDEN');
/** Whether lists of coins leave out those that are worth next to nothing. */
export const useHiddenSmallBalances = smallBalances.use;
export const toggleSmallBalances = smallBalances.toggle;
