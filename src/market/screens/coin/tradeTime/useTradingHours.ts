import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { TradeTimeRule } from '@/market/tags/tradeTimeRule';
import { useTradeTimeRule } from './useTradeTimeRule';

/** Trading hours of a pair. Undefined while loading, and if it is always traded. */
export const useTradingHours = (symbol: Pick<ExchangeSymbol, 'tags'>): TradeTimeRule | undefined => {
  const rule = useTradeTimeRule(symbol);
  return rule?.is7x24 ? undefined : rule;
};
