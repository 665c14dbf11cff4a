import { getMarketCustomizedQuotation } from '@/market/catalogue/marketLists';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, type TradeTimeRule } from '@/market/tags/tradeTimeRule';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';

interface PairHours extends TradeTimeRule {
  /** The pair trades all week, whatever its kind does. */
  is7x24: boolean;
}

/** When a pair trades; nothing for one without hours of its own, and until they are known. */
export const useTradeTimeRule = ({ tags }: Pick<ExchangeSymbol, 'tags'>): PairHours | undefined => {
  const { data } = useQuery({
    key: ['market', 'menuRules'],
    ask: () => getMarketCustomizedQuotation(AuthType.None),
    freshFor: 3_600_000,
    enabled: Boolean(tags?.length),
  });
  if (MarketMenuNS.getSymbolTagDisplayi18nKey(tags, data?.tagRules))
    return { ...TRADE_TIME_CONFIG_7X24_UTC_MINUS_5, is7x24: true };
  const rule = MarketMenuNS.getTradeTimeRule(tags, data?.tagRules);
  return rule && { ...rule, is7x24: false };
};
