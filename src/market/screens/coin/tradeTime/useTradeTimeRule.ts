import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, type TradeTimeRule } from '@/market/tags/tradeTimeRule';
import { useTagRules } from '@/market/tags/useTagRules';

interface PairHours extends TradeTimeRule {
  /** The pair is always traded: `weeks` then covers all days. */
  is7x24: boolean;
}

/**
 * The rule for the trading hours of a pair. Undefined while loading, and for pairs without a rule. To find out whether a pair has
 * limited hours, use `useTradingHours`.
 */
export const useTradeTimeRule = ({ tags }: Pick<ExchangeSymbol, 'tags'>): PairHours | undefined => {
  const rules = useTagRules(Boolean(tags?.length));
  // `display_i18n_key` is the label of a tag. Pairs with a labelled tag are always traded, even if a rule has trading hours.
  if (MarketMenuNS.getSymbolTagDisplayi18nKey(tags, rules))
    return { ...TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, is7x24: true };
  const rule = MarketMenuNS.getTradeTimeRule(tags, rules);
  return rule && { ...rule, is7x24: false };
};
