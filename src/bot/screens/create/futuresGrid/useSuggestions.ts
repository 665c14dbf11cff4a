import { map } from 'rxjs';
import {
  type BonusInfo,
  type DisplayedAIOption,
  getGridFuturesMoonStrategy,
  trendTabToTrend,
  useGridV4FuturesAIV2,
} from '@/bot/futuresGrid/suggestions';
import { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { type GridShape, isHedging, modeOf } from './futuresGridRequest';

interface SuggestionOptions extends Pick<GridShape, 'tab' | 'leverage'> {
  /** Order type of the new bot. Only the suggestions of moon grids depend on it. */
  type: string;
  symbol: ExchangeSymbol;
  /** Category of the suggested grids; undefined for regular ones. `FUTURES_MOON` suggests only moon grids. */
  cateType?: CateType;
  /** Adds moon grids to the regular ones. Has no effect for `FUTURES_MOON`. */
  hasMoon?: boolean;
  /** Bonus that pays for the grid, if any. Large ones limit the leverage of the suggestions. */
  bonusInfo?: BonusInfo;
}

/**
 * Suggested futures grids for a pair and direction. Empty while loading. Moon grids, whose range moves with the price, also depend
 * on the leverage.
 */
export const useSuggestions = ({
  type,
  symbol,
  tab,
  leverage,
  cateType,
  hasMoon,
  bonusInfo,
}: SuggestionOptions) => {
  const { base, quote } = symbol;
  const mode = modeOf(symbol);
  const isMoon = cateType === CateType.FUTURES_MOON;
  const regularQuery = useGridV4FuturesAIV2(
    {
      base,
      quote,
      // The server calls the direction `type`.
      type: tab,
      mode,
      cate_type: isHedging({ tab }) ? CateType.FULLY_HEDGING : cateType,
      include_moon: hasMoon,
      bonusInfo,
    },
    !isMoon,
  );
  const trend = trendTabToTrend(tab);
  const moonQuery = useQuery({
    key: ['futuresMoonGrid', type, base, quote, leverage, trend],
    queryFn: () =>
      getGridFuturesMoonStrategy({ orderType: type, base, quote, leverage, trend }).pipe(
        map((options) =>
          options.map((option): DisplayedAIOption => ({
            ...option,
            leverage,
            risk_type: 'moon',
            // The same as the traded prices, as no pair of moon grids has inverted ones.
            low_for_ui: option.low,
            high_for_ui: option.high,
          })),
        ),
      ),
    enabled: isMoon,
  });
  const { data = [], isLoading, error, refetch } = isMoon ? moonQuery : regularQuery;
  // Lowest risk first, which grows with the leverage.
  return {
    suggestions: data.toSorted((a, b) => a.leverage - b.leverage),
    isLoading,
    hasFailed: error !== null,
    refetch,
  };
};
