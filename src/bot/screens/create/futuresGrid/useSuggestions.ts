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

interface SuggestionOptions {
  /** Bot type in requests, such as "future_grid_v4". Only the suggestions of moon grids depend on it. */
  botType: string;
  symbol: ExchangeSymbol;
  /** "long", "short", "no_trend", or "hedging" for grids that short as much as they hold in coins. */
  direction: GridShape['tab'];
  /** Leverage that the user has chosen. Only the suggestions of moon grids depend on it. */
  leverage: number;
  /** Category of the form. Undefined for regular grids. */
  cateType?: CateType;
  /** Whether the form for regular grids also suggests moon grids. */
  hasMoon?: boolean;
  /** Bonus that pays for the grid, if any. Large ones limit the leverage of the suggestions. */
  bonusInfo?: BonusInfo;
}

/**
 * Settings that the server suggests for a new futures grid, by pair and direction. Empty while loading.
 *
 * "Moon" grids, whose range moves with the price, have a form of their own, with the category `FUTURES_MOON`. Its suggestions come
 * from another request.
 */
export const useSuggestions = ({
  botType,
  symbol,
  direction,
  leverage,
  cateType,
  hasMoon,
  bonusInfo,
}: SuggestionOptions) => {
  const { base, quote } = symbol;
  const mode = modeOf(symbol);
  const isMoonForm = cateType === CateType.FUTURES_MOON;
  const regularQuery = useGridV4FuturesAIV2(
    {
      base,
      quote,
      type: direction,
      mode,
      // Despite its name, the server's category `FULLY_HEDGING` contains the suggestions for all hedged grids.
      cate_type: isHedging({ tab: direction }) ? CateType.FULLY_HEDGING : cateType,
      include_moon: hasMoon,
      bonusInfo,
    },
    !isMoonForm,
  );
  // Hedged grids count as short here.
  const trend = trendTabToTrend(direction);
  const moonQuery = useQuery({
    key: ['futuresMoonGrid', botType, base, quote, leverage, trend],
    queryFn: () =>
      getGridFuturesMoonStrategy({ orderType: botType, base, quote, leverage, trend }).pipe(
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
    enabled: isMoonForm,
  });
  const { data = [], isLoading, error, refetch } = isMoonForm ? moonQuery : regularQuery;
  return {
    // Lowest risk first, which grows with the leverage.
    suggestions: data.toSorted((a, b) => a.leverage - b.leverage),
    isLoading,
    hasFailed: error !== null,
    refetch,
  };
};
