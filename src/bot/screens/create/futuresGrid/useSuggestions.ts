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
  /** Category of the form. Undefined for regular grids. */
  cateType?: CateType;
  /** Whether the form for regular grids also suggests moon grids. */
  hasMoon?: boolean;
  /** Bonus that pays for the grid, if any. Large ones limit the leverage of the suggestions. */
  bonusInfo?: BonusInfo;
}

/**
 * Settings that the server suggests for a new futures grid, by pair and direction (`tab`). Empty while loading.
 *
 * "Moon" grids, whose range moves with the price, have a form of their own, with the category `FUTURES_MOON`. Its suggestions come
 * from another request, and depend on the leverage that the user has chosen.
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
