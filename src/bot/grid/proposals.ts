import { concat, map, type Observable, of, switchMap } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { requireAIStrategyWithSymbol } from '@/bot/create/aiStrategies';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { type Data, dataOf, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import { LocalStorage } from '@/network/store/LocalStorage';
import { isRecord } from '@/network/values';

// Grids that the servers propose. Each belongs to its pair: while another one's is asked for, there is none.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** Ready for a form. Shares are fractions. */
export interface GridProposal {
  top: string;
  bottom: string;
  count: string;
  /** How many days it looks back on. */
  period: string;
  annualized?: string;
  maxDrawDown?: string;
  /** What the server knows it by, for the bot that follows it; nothing where a part of that isn't told. */
  copyFrom?: string;
}

/** Nothing for what is no grid. */
const toProposal = (option: unknown, strategyId?: unknown): GridProposal[] => {
  if (!isRecord(option)) return [];
  const [top, bottom, count] = [option.high, option.low, option.grid_count].map(textOf);
  if (!top || !bottom || !count) return [];
  const [id, period] = [strategyId ?? option.strategy_id, option.period].map(textOf);
  return [
    {
      top,
      bottom,
      count,
      period: period ?? '',
      annualized: textOf(option.annualized),
      maxDrawDown: textOf(option.max_draw_down),
      copyFrom: id && period ? `${id}_${period}` : undefined,
    },
  ];
};

const gridProposals = ({ base, quote }: Pair): Question<GridProposal[]> => ({
  key: ['gridProposals', base, quote],
  ask: () =>
    requireAIStrategyWithSymbol(ExchangeID.VIZEDIR2, base, quote).pipe(
      map((strategy) => {
        if (!strategy) return [];
        const options = strategy.options.flatMap((option) => toProposal(option, strategy.strategy_id));
        // Where there is nothing to choose from, the range stands in the strategy itself.
        return options.length ? options : toProposal(strategy);
      }),
    ),
  freshFor: minute,
});

/** The grids that are proposed for a pair; none where the server has none. */
export const useGridAIStrategy = (pair: Pair) => {
  const { data = [], isLoading, error, refetch } = useQuery(gridProposals(pair));
  return { proposals: data, isLoading, hasFailed: error !== null, refetch };
};

/** Wide enough for years, for as long as no server has told more. */
const firstPresets: Partial<Record<string, Data>> = {
  btcUsdt: { low: '20000', high: '500000', grid_count: '150' },
  ethUsdt: { low: '800', high: '20000', grid_count: '150' },
  ethBtc: { low: '0.01', high: '0.2', grid_count: '150' },
};

const placeOf = (key: string) => `velkor_strategy_param_${key}`;

const storedStrategy = (key: string): Observable<GridProposal[]> =>
  LocalStorage.getObject<unknown>(placeOf(key)).pipe(
    map((stored) => (isRecord(stored) && isRecord(stored.moon) ? toProposal(stored.moon[key]) : [])),
    map((known) => (known.length ? known : toProposal(firstPresets[key]))),
  );

/** The known one at once, then the server's. */
const moonStrategy = (key: string, { base, quote }: Pair): Question<GridProposal | undefined> => ({
  key: ['moonStrategy', key],
  ask: () => {
    const asked = question(
      `${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV5}/recommend/moon_strategy/`,
      { base, quote },
      { authType: AuthType.None },
    ).pipe(
      map((answer) => {
        // It comes as it is stored, or by itself.
        const strategy = dataOf(dataOf(answer).moon)[key] ?? answer;
        const [proposal] = toProposal(strategy);
        if (!proposal) throw malformedReplyError(answer);
        LocalStorage.setObject(placeOf(key), { moon: { [key]: strategy } });
        return proposal;
      }),
    );
    return storedStrategy(key).pipe(switchMap(([stored]) => (stored ? concat(of(stored), asked) : asked)));
  },
});

/**
 * The grid of a preset, such as "btcUsdt". What was stored is shown while the server is asked, but may be years old:
 * start a bot only once it `isCurrent`.
 */
export const useMoonStrategy = (key: string, pair: Pair) => {
  const { data, isFetching, error, refetch } = useQuery(moonStrategy(key, pair));
  return { strategy: data, isCurrent: data !== undefined && !isFetching && !error, error, refetch };
};
