import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, type TradeTimeRule } from '@/market/tags/tradeTimeRule';
import { useTagRules } from '@/market/tags/useTagRules';

interface PairHours extends TradeTimeRule {
  /** Always traded, regardless of the rule for its tag. */
  is7x24: boolean;
}

/** Trading hours of a pair. Undefined while loading, and if no rule limits them: the pair is always traded then, too. */
export const useTradeTimeRule = ({ tags }: Pick<ExchangeSymbol, 'tags'>): PairHours | undefined => {
  const rules = useTagRules(Boolean(tags?.length));
  // `display_i18n_key` is the label of a tag. Pairs with a labelled tag are always traded, even if a rule has trading hours.
  if (MarketMenuNS.getSymbolTagDisplayi18nKey(tags, rules))
    return { ...TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, is7x24: true };
  const rule = MarketMenuNS.getTradeTimeRule(tags, rules);
  return rule && { ...rule, is7x24: false };
};
