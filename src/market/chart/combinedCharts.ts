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

/** Stores the names that `change` returns for the current ones. */
const updateNames = (change: (names: string[]) => string[]) => {
  const storageKey = storageKeyOf(accountInfo.read().userId);
  const names = change(namesIn(StorageUtils.getString(storageKey)));
  StorageUtils.setString(storageKey, names.slice(0, maxCharts).join());
};

const without = (names: string[], pair: CombinedPair) => names.filter((name) => name !== nameOf(pair));

export const saveChart = (pair: CombinedPair) =>
  updateNames((names) => [nameOf(pair), ...without(names, pair)]);
export const removeChart = (pair: CombinedPair) => updateNames((names) => without(names, pair));

/** Charts of the current user or guest, newest first. */
export const useSavedCharts = (): CombinedPair[] =>
  namesIn(useStoredText(storageKeyOf(useAccountInfoUserId()))).map((name) => {
    const [base = '', quote = ''] = name.split('/');
    return { base, quote };
  });
