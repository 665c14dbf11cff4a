import { $st } from '@/base/texts/translate';
import { isVirtualSymbol } from './customAsset';

/** Some users see practice as if it were real: its currency goes by the name of USDT. */
export const hiddenDemoMode = { isHiddenDemoMode: false };

export const isVirtualSymbolInHiddenDemoMode = (coin: string): boolean =>
  hiddenDemoMode.isHiddenDemoMode && isVirtualSymbol(coin);

/** A coin's name in records of fees and funding. */
export const getDisplayCurrency = (coin: string): string => {
  if (!isVirtualSymbol(coin)) return coin;
  return hiddenDemoMode.isHiddenDemoMode ? 'USDT' : $st('vusd_tag');
};
