import { $st } from '@/base/texts/translate';
import { isVirtualSymbol } from './customAsset';

/**
 * If true, demo positions look like real ones: the demo currency is displayed as USDT. Only some users have the right to it.
 * `followHiddenDemoMode` sets this for the signed-in user.
 */
export const hiddenDemoMode = { isHiddenDemoMode: false };

/** `coin` can also be the key of a pair. */
export const isVirtualSymbolInHiddenDemoMode = (coin: string): boolean =>
  hiddenDemoMode.isHiddenDemoMode && isVirtualSymbol(coin);

/** Marks demo money that is displayed as USDT. `coin` can also be the key of a pair. */
export const demoTags = (coin: string): string[] =>
  isVirtualSymbolInHiddenDemoMode(coin) ? [$st('vusd_tag')] : [];

/** Display name of a coin in fee and funding records. */
export const getDisplayCurrency = (coin: string): string => {
  if (!isVirtualSymbol(coin)) return coin;
  return hiddenDemoMode.isHiddenDemoMode ? 'USDT' : $st('vusd_tag');
};
