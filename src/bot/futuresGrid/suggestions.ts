import { map, type Observable } from 'rxjs';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { shownPairOf } from '@/bot/read/futuresGridRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { defineRecord, figure, id, recordsOf, requireList, text, texts } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, given, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { BonusStatus } from '@/rewards/bonuses/terms';
import { GridV4FuturesCreatedOrderTrendTab } from './terms';

// What the servers suggest for a new futures grid.

type Tab = GridV4FuturesCreatedOrderTrendTab;

const isTrend = (name: string): name is GridFuturesTrend => name in GridFuturesTrend;

/** The direction of grids that are created on a tab. A hedging one falls, since it holds its coin. */
export const trendTabToTrend = (tab: string): GridFuturesTrend | undefined => {
  if (isTrend(tab)) return tab;
  return tab in GridV4FuturesCreatedOrderTrendTab ? GridFuturesTrend.short : undefined;
};

const readGrid = defineRecord({
  leverage: figure(),
  low: id(),
  high: id(),
  grid_count: figure(),
});
const readMore = defineRecord({
  /** "prudent", "balanced", "aggressive", or "moon" for a range that goes along with the price. */
  risk_type: text(),
  /** "fully_hedging" for one that keeps the worth of its coins and never trades; empty for all others. */
  hedge_mode: text(),
  annualized: text(),
  period: text(),
  /** What the server knows the suggestion by, for the bot that follows it. */
  strategy_id: text(),
  daily_paired_count: text(),
});
/** Suggested parameters with what they would have earned. */
export type AIOption = ReturnType<typeof readGrid> & Partial<ReturnType<typeof readMore>>;

/** One without a whole range is no suggestion. */
const toOptions = (answer: unknown): AIOption[] => {
  const grid = readGrid(answer);
  return [grid.low, grid.high, grid.grid_count].every(isPositive) ? [{ ...grid, ...readMore(answer) }] : [];
};

interface Strategy {
  strategy_id?: string;
  options: AIOption[];
}
const readStrategy = defineRecord({
  strategy_id: text(),
  options: { read: (options) => recordsOf(options).flatMap(toOptions) },
});
/** The range as the user sees it. */
export type ShownAIOption = AIOption & Record<'low_for_ui' | 'high_for_ui', string>;

export interface BonusInfo {
  status: string;
  bonus_amount: Numeric;
}

const mostLeverage = ({ status, bonus_amount }: BonusInfo) => {
  if (status !== BonusStatus.un_use) return Infinity;
  const bonus = new SafeDecimal(bonus_amount);
  if (bonus.greaterThanOrEqualTo(300)) return 5;
  return bonus.greaterThan(100) ? 10 : Infinity;
};

/** Who has a bonus to spend gets no suggestion that could lose it soon. */
export const filterAIOptions = <Known extends Strategy>(strategy: Known, bonus?: BonusInfo) => {
  const most = bonus ? mostLeverage(bonus) : Infinity;
  return { ...strategy, options: strategy.options.filter(({ leverage }) => leverage <= most) };
};

const suggest = (path: string, query: Fields, authType = AuthType.None): Observable<unknown> =>
  question(`${hosts().tradingBotApiHost}/${path}`, given(query), { authType });

interface Asked {
  base: string;
  quote: string;
  type: Tab;
  mode?: GridFuturesMode;
  bonusInfo?: BonusInfo;
  include_moon?: boolean;
  cate_type?: string;
}

const toShown = ({ base, quote, mode = GridFuturesMode.normal }: Asked) => {
  const pair = shownPairOf(base, quote, mode);
  const symbol = SymbolDataProvider.getSymbol(pair.base, pair.quote);
  const isInverted = mode === GridFuturesMode.coin_m;
  return (option: AIOption): ShownAIOption => {
    const [low, high] = isInverted ? [option.high, option.low] : [option.low, option.high];
    return {
      ...option,
      low_for_ui: parsePriceForMode(low, symbol, mode),
      high_for_ui: parsePriceForMode(high, symbol, mode),
    };
  };
};

export const gridV4FuturesAI = (asked: Asked): Observable<ShownAIOption[]> => {
  const { base, quote, type: trend, include_moon, cate_type, bonusInfo } = asked;
  const query = { base, quote, trend, include_moon, cate_type };
  return suggest('future_grid_v4/ai_strategy/', query).pipe(
    map((answer) => {
      const [main, ...others] = requireList(answer).map(readStrategy);
      const moon = include_moon ? others.find(({ strategy_id }) => strategy_id === 'moon') : undefined;
      // Without its leverage, nobody knows what it risks.
      const own = main ? filterAIOptions(main, bonusInfo).options.filter(({ leverage }) => leverage > 0) : [];
      const more = (moon?.options ?? []).map((option) => ({ ...option, risk_type: 'moon' }));
      return [
        ...own.map((option) => ({ ...option, strategy_id: main?.strategy_id })),
        ...more.map((option) => ({ ...option, strategy_id: moon?.strategy_id })),
      ].map(toShown(asked));
    }),
  );
};

/** Parameters for a grid on a pair. */
export const useGridV4FuturesAIV2 = (asked: Asked, isActive = true) =>
  useQuery({ key: ['futuresGridAI', asked], ask: () => gridV4FuturesAI(asked), enabled: isActive });

interface Direction {
  base: string;
  quote: string;
  leverage: Numeric;
  trend?: string;
}

/** A grid whose range goes along with the price. */
export const getGridFuturesMoonStrategy = ({
  orderType,
  trend = GridFuturesTrend.long,
  ...query
}: Direction & { orderType: string }) =>
  suggest(`${orderType}/recommend/moon_strategy/`, { ...query, trend }).pipe(map(toOptions));

const readMoving = defineRecord(
  texts(
    'moving_indicator_type',
    'moving_indicator_interval',
    'moving_indicator_param',
    'moving_trailing_up_param',
  ),
);
export const getMovingIndicatorParams = (query: Direction) =>
  suggest('future_grid_v4/moving_indicator_params/', { ...query }, AuthType.Access).pipe(map(readMoving));

/** By what a grid's range follows the price. Only averages of single minutes are known here. */
export const useFutureGridMoveIndicatorInfo = (asked: Direction, isActive: boolean) =>
  useQuery({
    enabled: isActive,
    key: ['futuresGridMoving', asked],
    ask: () =>
      getMovingIndicatorParams(asked).pipe(
        map((params) => {
          const { moving_indicator_type, moving_indicator_interval } = params;
          if (moving_indicator_type !== 'sma' || moving_indicator_interval !== '1m') throw new Error('error');
          return {
            movingIndicatorType: moving_indicator_type,
            movingIndicatorInterval: moving_indicator_interval,
            movingIndicatorParam: params.moving_indicator_param,
            movingTrailingUpParam: params.moving_trailing_up_param,
          };
        }),
      ),
  });
