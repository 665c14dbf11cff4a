import { createLiveValue } from '@/base/store/liveValue';
import type { DualProductRecord } from '@/earn/dual/terms';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency'>;

const { KEY_SELECTED_FINANCIAL_SYMBOL: key } = LocalStorageKey;
const dollarPair: Pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT' };
/** The only one that buys and sells a coin for another. */
const coinPair: Pair = { base: 'ETH', quote: 'BTC', currency: 'BTC' };

const isPair = (value: unknown): value is Pair =>
  isRecord(value) &&
  [value.base, value.quote, value.currency].every((coin) => coin && typeof coin === 'string');

const readStored = (): Pair => {
  const kept = StorageUtils.getObject<{ data?: unknown }>(key)?.data;
  return isPair(kept) ? kept : dollarPair;
};
const chosen = createLiveValue(readStored());
const useChosen = chosen.use;
userChange$.subscribe(() => chosen.set(dollarPair));

/** The pair that all forms of cycle bots show, from one run of the app to the next. */
export const useFinancialSymbolState = ({ isBB }: { isBB: boolean }): [Pair, (pair: Pair) => void] => {
  const pair = useChosen();
  if (isBB) return [coinPair, () => {}];
  return [
    pair,
    (next) => {
      chosen.set(next);
      StorageUtils.setObject(key, { data: next });
    },
  ];
};
