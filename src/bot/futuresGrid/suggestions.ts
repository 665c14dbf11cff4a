import { map, type Observable } from 'rxjs';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { displayedPairOf } from '@/bot/read/displayedPair';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  defineRecord,
  id,
  numberOrNaN,
  requireList,
  text,
  textWithDefault,
  toRecordList,
} from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { BonusStatus } from '@/rewards/bonuses/terms';
import { GridV4FuturesCreatedOrderTrendTab } from './terms';

// Settings that the server suggests for new futures grids: for a selected pair (`gridV4FuturesAI`), for pairs that the server
// selects (`gridV4FuturesRecommendAI`), and for the form for "moon" grids (`getGridFuturesMoonStrategy`). Moon grids have a very
// wide range, which always follows the price. The server calls each suggestion an option, and a group of them a strategy.

type Tab = GridV4FuturesCreatedOrderTrendTab;

const isTrend = (name: string): name is GridFuturesTrend => name in GridFuturesTrend;

/** Direction of a tab's grids. Hedging grids hold the coin, and sell it short to offset losses. Undefined for unknown tabs. */
export const trendTabToTrend = (tab: string): GridFuturesTrend | undefined => {
  if (isTrend(tab)) return tab;
  return tab in GridV4FuturesCreatedOrderTrendTab ? GridFuturesTrend.short : undefined;
};

const readGrid = defineRecord({
  leverage: numberOrNaN(),
  low: textWithDefault(''),
  high: textWithDefault(''),
  grid_count: numberOrNaN(),
});
const readPerformance = defineRecord({
  /** "prudent", "balanced", "aggressive", or "moon" for a moving range. */
  risk_type: text(),
  /** "fully_hedging" for a grid that only hedges its coins and never trades; otherwise empty. */
  hedge_mode: text(),
  /** Return in a year, as a fraction. */
  annualized: text(),
  /** Days of past prices with which the settings were tested. */
  period: text(),
  /** Sent with a new bot that uses these settings. Options of a strategy have the id of the strategy, see `toStrategy`. */
  strategy_id: text(),
  daily_paired_count: text(),
  /** Part of the profit that the strategy costs, as a fraction. `NaN` if the server omits it. */
  share_ratio: numberOrNaN(),
});
/** Suggested settings and their past performance. */
export type AIOption = ReturnType<typeof readGrid> & Partial<ReturnType<typeof readPerformance>>;

/** Ignores suggestions with an incomplete range. */
const toOptions = (response: unknown): AIOption[] => {
  const grid = readGrid(response);
  return [grid.low, grid.high, grid.grid_count].every(isPositive)
    ? [{ ...grid, ...readPerformance(response) }]
    : [];
};

interface Strategy {
  /** "moon" for the strategy with all suggestions for moon grids. */
  strategy_id?: string;
  options: AIOption[];
}
const readStrategy = defineRecord({
  strategy_id: text(),
  options: { read: (options) => toRecordList(options).flatMap(toOptions) },
});
/** Replaces the ids of the options by that of their strategy. */
const toStrategy = (response: unknown): Strategy => {
  const { strategy_id, options } = readStrategy(response);
  return { strategy_id, options: options.map((option) => ({ ...option, strategy_id })) };
};

/** Adds the range in displayed prices. */
export type DisplayedAIOption = AIOption & Record<'low_for_ui' | 'high_for_ui', string>;

export interface BonusInfo {
  status: string;
  bonus_amount: Numeric;
}

/** Larger bonuses allow less leverage. */
const maxLeverageFor = ({ status, bonus_amount }: BonusInfo) => {
  if (status !== BonusStatus.un_use) return Infinity;
  const bonus = new SafeDecimal(bonus_amount);
  if (bonus.greaterThanOrEqualTo(300)) return 5;
  return bonus.greaterThan(100) ? 10 : Infinity;
};

/** Removes suggestions whose leverage is too high for an unused bonus. */
export const filterAIOptions = <Known extends Strategy>(strategy: Known, bonus?: BonusInfo) => {
  const maxLeverage = bonus ? maxLeverageFor(bonus) : Infinity;
  return { ...strategy, options: strategy.options.filter(({ leverage }) => leverage <= maxLeverage) };
};

export const suggest = (path: string, query: Fields, authType = AuthType.None): Observable<unknown> =>
  sendQuery(`${hosts().tradingBotApiHost}/${path}`, omitEmptyFields(query), { authType });

interface SuggestionQuery {
  base: string;
  quote: string;
  /** Selected direction. */
  type: Tab;
  mode?: GridFuturesMode;
  /** Not sent: limits the leverage of the returned suggestions. */
  bonusInfo?: BonusInfo;
  /** Adds suggestions with a moving range. */
  include_moon?: boolean;
  /** One of `CateType`: `FULLY_HEDGING` on the tab "hedging". */
  cate_type?: string;
}

const withDisplayedRange = ({ base, quote, mode = GridFuturesMode.normal }: SuggestionQuery) => {
  const pair = displayedPairOf(base, quote, mode);
  const symbol = SymbolDataProvider.getSymbol(pair.base, pair.quote);
  const isInverted = mode === GridFuturesMode.coin_m;
  return (option: AIOption): DisplayedAIOption => {
    // Displayed prices are 1 / price, so the highest traded price is displayed as the lowest.
    const [low, high] = isInverted ? [option.high, option.low] : [option.low, option.high];
    return {
      ...option,
      low_for_ui: parsePriceForMode(low, symbol, mode),
      high_for_ui: parsePriceForMode(high, symbol, mode),
    };
  };
};

/** Requests suggestions for a pair. */
export const gridV4FuturesAI = (suggestionQuery: SuggestionQuery): Observable<DisplayedAIOption[]> => {
  const { base, quote, type: trend, include_moon, cate_type, bonusInfo } = suggestionQuery;
  const query = { base, quote, trend, include_moon, cate_type };
  return suggest('future_grid_v4/ai_strategy/', query).pipe(
    map((response) => {
      const [main, ...others] = requireList(response).map(toStrategy);
      // The leverage is required to judge the risk.
      const mainOptions = main
        ? filterAIOptions(main, bonusInfo).options.filter(({ leverage }) => leverage > 0)
        : [];
      const moon = include_moon ? others.find(({ strategy_id }) => strategy_id === 'moon') : undefined;
      // Moon grids are suggested with little leverage, so it isn't limited for a bonus.
      const moonOptions = moon ? moon.options.map((option) => ({ ...option, risk_type: 'moon' })) : [];
      return [...mainOptions, ...moonOptions].map(withDisplayedRange(suggestionQuery));
    }),
  );
};

/** Suggested settings for a pair. */
export const useGridV4FuturesAIV2 = (suggestionQuery: SuggestionQuery, isActive = true) =>
  useQuery({
    key: ['futuresGridAI', suggestionQuery],
    queryFn: () => gridV4FuturesAI(suggestionQuery),
    enabled: isActive,
  });

/** A suggested grid for a pair that the server has chosen. */
export type RecommendedGrid = AIOption & Record<'base' | 'quote' | 'trend', string>;

const readTraded = defineRecord({ base: id(), quote: id(), trend: id() });

/** Recommends grids of several pairs for an amount. */
export const gridV4FuturesRecommendAI = (query: { quote_investment: string; limit?: number }) =>
  suggest('future_grid_v4/recommend/ai_strategy/', query).pipe(
    map((response) =>
      toRecordList(response).flatMap((record) =>
        toOptions(record).map((option): RecommendedGrid => ({ ...option, ...readTraded(record) })),
      ),
    ),
  );

/** Recommended grids for an amount. Requests nothing without one. */
export const useGridV4FuturesRecommendAI = ({
  quote_investment,
  limit,
}: {
  quote_investment?: number;
  limit?: number;
}) =>
  useQuery({
    key: ['futuresGridRecommended', quote_investment, limit],
    queryFn: () => gridV4FuturesRecommendAI({ quote_investment: String(quote_investment), limit }),
    enabled: quote_investment !== undefined,
  });

/** The grid for which the server suggests settings. `trend`: its direction. */
export interface SuggestionSubject {
  base: string;
  quote: string;
  leverage: Numeric;
  trend?: string;
}

/** Suggestions for the form that creates only grids with a moving range. Other forms get theirs by `include_moon`. */
export const getGridFuturesMoonStrategy = ({
  orderType,
  trend = GridFuturesTrend.long,
  ...query
}: SuggestionSubject & { orderType: string }) =>
  suggest(`${orderType}/recommend/moon_strategy/`, { ...query, trend }).pipe(map(toOptions));
