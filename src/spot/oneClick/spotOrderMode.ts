import { getMarketCustomizedQuotation } from '@/market/catalogue/marketLists';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import {
  type AppPreferences,
  SetAppPreferences,
  useAppPreferences,
} from '@/trade_api/choices/appPreferences';

type SpotOrderMode = NonNullable<AppPreferences['spotOrderType']>;

/** Whether a pair is kept out of one-click trading. */
const useSpotLiteRejectFlag = ({ tags }: Pick<ExchangeSymbol, 'tags'>): boolean => {
  const { data } = useQuery({
    key: ['market', 'menuRules'],
    ask: () => getMarketCustomizedQuotation(AuthType.None),
    freshFor: 3_600_000,
  });
  return MarketMenuNS.getSpotLiteRejectFlag(tags, data?.tagRules) === '1';
};

/**
 * The order type of the spot form. One that trades at the best price is a one-click order, which the exchange fills within
 * a slippage; pairs that are kept out of that have plain market orders. The choice holds for all pairs.
 */
export const useSpotOrderMode = (symbol: Pick<ExchangeSymbol, 'tags'>) => {
  const atBestPrice: SpotOrderMode = useSpotLiteRejectFlag(symbol) ? 'MARKET' : 'ONE_CLICK';
  const stored = useAppPreferences('spotOrderType') ?? 'LIMIT';
  const modes = ['LIMIT', atBestPrice, 'stop_limit_pro'] as const;
  return {
    modes,
    mode: modes.find((mode) => mode === stored) ?? atBestPrice,
    setMode: (mode: SpotOrderMode) => SetAppPreferences('spotOrderType', mode),
  };
};
