import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, type TradeTimeRule } from '@/market/tags/tradeTimeRule';
import { useTagRules } from '@/market/tags/useTagRules';

interface PairHours extends TradeTimeRule {
  /** The pair trades all week, whatever its kind does. */
  is7x24: boolean;
}

/** When a pair trades; nothing for one without hours of its own, and until they are known. */
export const useTradeTimeRule = ({ tags }: Pick<ExchangeSymbol, 'tags'>): PairHours | undefined => {
  const rules = useTagRules(Boolean(tags?.length));
  if (MarketMenuNS.getSymbolTagDisplayi18nKey(tags, rules))
    return { ...TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, is7x24: true };
  const rule = MarketMenuNS.getTradeTimeRule(tags, rules);
  return rule && { ...rule, is7x24: false };
};
