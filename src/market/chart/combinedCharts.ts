import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';

/** The first coin, counted in the second. */
export interface CombinedPair {
  base: string;
  quote: string;
}

const most = 30;

/** No server knows these charts. Each user of the phone has their own. */
const placeOf = (userId = '') => `${LocalStorageKey.KEY_COMBINED_CHARTS}${userId}`;

const nameOf = ({ base, quote }: CombinedPair) => `${base}/${quote}`;
const namesIn = (text = '') => text.split(',').filter(Boolean);

/** The list without a pair, which may come first again. */
const change = (pair: CombinedPair, first: string[]) => {
  const place = placeOf(accountInfo.read().userId);
  const others = namesIn(StorageUtils.getString(place)).filter((name) => name !== nameOf(pair));
  StorageUtils.setString(place, [...first, ...others].slice(0, most).join());
};

export const keepChart = (pair: CombinedPair) => change(pair, [nameOf(pair)]);
export const dropChart = (pair: CombinedPair) => change(pair, []);

/** The charts that the user has made, the newest first. */
export const useKeptCharts = (): CombinedPair[] =>
  namesIn(useStoredText(placeOf(useAccountInfoUserId()))).map((name) => {
    const [base = '', quote = ''] = name.split('/');
    return { base, quote };
  });
