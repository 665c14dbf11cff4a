import type { MarketRecord } from '@/market/catalogue/MarketRecord';
import { ExchangeSymbolType } from '@/network/edition/edition';

type PairNames = Partial<Pick<MarketRecord, 'base' | 'quote' | 'display_name'>>;

/**
 * Display names of a spot pair, and whether it is a leveraged token: "BTC3P" (long) or "BTC3M" (short), which are named BTC3L and
 * BTC3S in balances. Without `display_name`, `quoteDisplay` is empty.
 */
export const parseSpotSymbolInfo = ({ base = '', quote, display_name = '' }: PairNames) => {
  if (!base || !quote)
    return { baseDisplay: base, quoteDisplay: '', isLeverage: false, type: ExchangeSymbolType.unknown };
  const [baseDisplay, quoteDisplay = ''] = display_name.split('/');
  const isLeverage = /[0-9][MP]$/.test(base);
  return {
    baseDisplay: baseDisplay || base,
    quoteDisplay,
    isLeverage,
    type: isLeverage ? ExchangeSymbolType.leveraged_coin : ExchangeSymbolType.spot,
  };
};
