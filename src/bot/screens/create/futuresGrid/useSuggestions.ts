import { map } from 'rxjs';
import {
  type BonusInfo,
  getGridFuturesMoonStrategy,
  type ShownAIOption,
  trendTabToTrend,
  useGridV4FuturesAIV2,
} from '@/bot/futuresGrid/suggestions';
import { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { type GridShape, isHedging, modeOf } from './futuresGridRequest';

interface Asked extends Pick<GridShape, 'tab' | 'leverage'> {
  /** What the server calls the kind. */
  type: string;
  symbol: ExchangeSymbol;
  cateType?: CateType;
  /** Grids whose range goes along with the price are wanted, too. */
  hasMoon?: boolean;
  /** Nothing that could lose it soon is wanted. */
  bonusInfo?: BonusInfo;
}

/**
 * What the exchange suggests for exactly this pair and direction, and moon grids for this leverage: while another question
 * is on its way there is nothing.
 */
export const useSuggestions = ({ type, symbol, tab, leverage, cateType, hasMoon, bonusInfo }: Asked) => {
  const { base, quote } = symbol;
  const mode = modeOf(symbol);
  const isMoon = cateType === CateType.FUTURES_MOON;
  const usual = useGridV4FuturesAIV2(
    {
      base,
      quote,
      type: tab,
      mode,
      cate_type: isHedging({ tab }) ? CateType.FULLY_HEDGING : cateType,
      include_moon: hasMoon,
      bonusInfo,
    },
    !isMoon,
  );
  const trend = trendTabToTrend(tab);
  const moon = useQuery({
    key: ['futuresMoonGrid', type, base, quote, leverage, trend],
    ask: () =>
      getGridFuturesMoonStrategy({ orderType: type, base, quote, leverage, trend }).pipe(
        map((options) =>
          options.map((option): ShownAIOption => ({
            ...option,
            leverage,
            risk_type: 'moon',
            low_for_ui: option.low,
            high_for_ui: option.high,
          })),
        ),
      ),
    enabled: isMoon,
  });
  const { data = [], isLoading, error, refetch } = isMoon ? moon : usual;
  // The calmest first.
  return {
    options: data.toSorted((a, b) => a.leverage - b.leverage),
    isLoading,
    hasFailed: error !== null,
    refetch,
  };
};
