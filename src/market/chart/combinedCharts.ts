import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';

/** A chart of the price of `base` in `quote`, calculated from other pairs. */
export interface CombinedPair {
  base: string;
  quote: string;
}

const maxCharts = 30;

/** The charts are stored on the device only, separately for each user. */
const storageKeyOf = (userId = '') => `${LocalStorageKey.KEY_COMBINED_CHARTS}${userId}`;

const nameOf = ({ base, quote }: CombinedPair) => `${base}/${quote}`;
const namesIn = (text = '') => text.split(',').filter(Boolean);

/** Moves a pair to the front of the list if `first` contains its name, and removes it if `first` is empty. */
const updateCharts = (pair: CombinedPair, first: string[]) => {
  const storageKey = storageKeyOf(accountInfo.read().userId);
  const others = namesIn(StorageUtils.getString(storageKey)).filter((name) => name !== nameOf(pair));
  StorageUtils.setString(storageKey, [...first, ...others].slice(0, maxCharts).join());
};

export const saveChart = (pair: CombinedPair) => updateCharts(pair, [nameOf(pair)]);
export const removeChart = (pair: CombinedPair) => updateCharts(pair, []);

/** Charts of the current user or guest, newest first. */
export const useSavedCharts = (): CombinedPair[] =>
  namesIn(useStoredText(storageKeyOf(useAccountInfoUserId()))).map((name) => {
    const [base = '', quote = ''] = name.split('/');
    return { base, quote };
  });
