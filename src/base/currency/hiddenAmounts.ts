import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';

/** Stored switch. It is read synchronously, so that hidden amounts are never visible, not even for a moment. */
const createStoredSwitch = (key: string) => {
  const stored = currentValueOf(LocalStorage.get(key));
  // Earlier versions stored 1 and 0.
  const isOn = createLiveValue(stored === 'true' || stored === '1');
  const toggle = () => {
    isOn.set(!isOn.get());
    LocalStorage.set(key, String(isOn.get()));
  };
  return { use: isOn.use, toggle };
};

const hiddenKey = 'KEY_HIDE_BALANCE_NUMBER';
/** Storage key of earlier versions. */
const earlierKey = 'KEY_ASSETS_HIDDEN';
const earlierValue = currentValueOf(LocalStorage.get(earlierKey));
if (earlierValue !== undefined) {
  LocalStorage.set(hiddenKey, String(earlierValue === '1'));
  LocalStorage.removeItem(earlierKey);
}

const amounts = createStoredSwitch(hiddenKey);
/** Whether the user has hidden all amounts. */
export const useHiddenAmounts = amounts.use;
export const toggleAmounts = amounts.toggle;

/** Shown instead of a hidden amount. */
export const mask = '******';

const smallBalances = createStoredSwitch('KEY_SMALL_BALANCES_HIDDEN');
/** Whether lists omit coins that are worth almost nothing. */
export const useHiddenSmallBalances = smallBalances.use;
export const toggleSmallBalances = smallBalances.toggle;
