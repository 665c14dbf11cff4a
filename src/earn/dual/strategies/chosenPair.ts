import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import type { DualProductRecord } from '@/earn/dual/terms';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** `quote` is the currency of the index price ("USDXO": dollars), `currency` the coin that pays for `base`. */
type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency'>;

const { KEY_SELECTED_FINANCIAL_SYMBOL: key } = LocalStorageKey;
const dollarPair: Pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT' };
/** The only pair whose index price isn't in dollars. */
const coinPair: Pair = { base: 'ETH', quote: 'BTC', currency: 'BTC' };

const isPair = (value: unknown): value is Pair =>
  isRecord(value) &&
  [value.base, value.quote, value.currency].every((coin) => coin && typeof coin === 'string');

const readStored = (): Pair => {
  const stored = StorageUtils.getObject<{ data?: unknown }>(key)?.data;
  return isPair(stored) ? stored : dollarPair;
};
const selectedPair = createLiveValue(readStored());
const useSelectedPair = selectedPair.use;
// `earn/area` removes the stored pair.
userChange$.subscribe(() => selectedPair.set(dollarPair));

/**
 * The pair selected in all forms of cycle bots, which invest in one dual investment after another. Stored on the device. `isBB`
 * returns the only pair without USD instead.
 */
export const useFinancialSymbolState = ({ isBB }: { isBB: boolean }): [Pair, (pair: Pair) => void] => {
  const pair = useSelectedPair();
  // There is no other pair to choose.
  if (isBB) return [coinPair, () => {}];
  return [
    pair,
    (newPair) => {
      selectedPair.set(newPair);
      StorageUtils.setObject(key, { data: newPair });
    },
  ];
};
