import { $st } from '@/base/texts/translate';
import { isVirtualSymbol } from './customAsset';

/** `followHiddenDemoMode` sets this for the signed-in user. If true, the demo currency is displayed as USDT. */
export const hiddenDemoMode = { isHiddenDemoMode: false };

export const isVirtualSymbolInHiddenDemoMode = (coin: string): boolean =>
  hiddenDemoMode.isHiddenDemoMode && isVirtualSymbol(coin);

/** Display name of a coin in fee and funding records. */
export const getDisplayCurrency = (coin: string): string => {
  if (!isVirtualSymbol(coin)) return coin;
  return hiddenDemoMode.isHiddenDemoMode ? 'USDT' : $st('vusd_tag');
};
