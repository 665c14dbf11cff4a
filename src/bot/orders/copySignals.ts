import {
  catchError,
  EMPTY,
  expand,
  forkJoin,
  from,
  map,
  mergeMap,
  type Observable,
  of,
  reduce,
  switchMap,
  take,
  throwError,
  toArray,
} from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { localeData } from '@/base/texts/localeData';
import { isUnknown } from '@/change/change';
import {
  queryKolStrategy,
  queryKolStrategyDetail,
  queryUserSignalList,
} from '@/community/strategies/strategyRequests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Data, toNumberOrZero, toOptionalNumber, toOptionalText } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { isRecord } from '@/network/values';
import { canBeFollowed, marketOfStrategy, parseStrategyTitle, tradedPairsOf } from './strategyFields';

// Lists the signals that a new bot can follow. As in the server's records, a "signal" is a whole strategy, not a single advice to
// trade.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** A signal that bots can follow: an expert's, or one of the user's own. */
export interface CopySignal {
  /** Empty if the signal was read from the record of an existing bot, and that omits it. */
  id: string;
  name: string;
  /** Empty for the user's own. */
  expert: string;
  /** The expert's share of a copy's profit, 0.1 for 10%. Undefined for the user's own, and if the server omits it or the `id`. */
  share?: number;
  pairs: readonly Pair[];
  /** The server's name for the kind of signal. Sent back unchanged with `param` when a copy is created. */
  type: string;
  param: unknown;
  /** "spot", or the server's name for the futures market. */
  market: string;
  /** For futures: default and maximum leverage. */
  leverage?: { usual: number; max?: number };
}

/** Market of a signal and, for futures, its leverage. */
export const marketOf = (data: Data) => {
  const { default_leverage, max_leverage } = data;
  const market = marketOfStrategy(data);
  if (market === 'spot') return { market };
  return {
    market,
    leverage: {
      usual: toNumberOrZero(default_leverage) || 1,
      max: toNumberOrZero(max_leverage) || undefined,
    },
  };
};

/** An empty list if the expert has disabled copying. */
const readSignal = (data: Data): CopySignal[] => {
  const { kol_signal_id: id, properties, kol_info: expert, signal_type: type, signal_param } = data;
  if (!canBeFollowed(data)) return [];
  return [
    {
      id: String(id),
      name: parseStrategyTitle(properties) || String(id),
      expert: (isRecord(expert) && toOptionalText(expert.display_name)) || '',
      share: toOptionalNumber(data.share_ratio),
      pairs: tradedPairsOf(data),
      type: toOptionalText(type) ?? '',
      param: signal_param,
      ...marketOf(data),
    },
  ];
};

/** The user's own signals have no public record that `loadDetails` could add, and no expert who gets a share. */
const readOwnSignal = (data: Data): CopySignal[] =>
  readSignal(data).map((signal) => ({ ...signal, expert: '', share: undefined }));

const maxPages = 50;

/** Loads all pages: the signal that a form was opened with can be on any of them. */
const expertSignals = (lang: string): Observable<Data[]> =>
  queryKolStrategy(lang).pipe(
    expand(({ page_token }) => {
      const nextToken = toOptionalText(page_token);
      return nextToken ? queryKolStrategy(lang, nextToken) : EMPTY;
    }),
    take(maxPages),
    reduce((all: Data[], { signals }) => [...all, ...signals], []),
  );

const includesPair = ({ base, quote }: Pair, pairs: readonly Pair[]) =>
  pairs.some((pair) => pair.base === base && pair.quote === quote);

/** Adds the signal's own record, as lists can omit its market and its expert's share. Emits nothing if the signal was removed. */
const loadDetails = (lang: string, listedSignal: Data): Observable<Data> =>
  queryKolStrategyDetail(String(listedSignal.kol_signal_id), lang).pipe(
    map((response) => ({ ...listedSignal, ...response })),
    // A rejection means that the signal was removed. If a response was lost, the whole list fails.
    catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : EMPTY)),
  );

const maxParallelRequests = 6;

/** Experts' signals that may trade a pair, with their details, in the order of the list. */
const detailedExpertSignals = (lang: string, pair: Pair): Observable<CopySignal[]> => {
  const mayTradePair = (data: Data) => {
    const pairs = tradedPairsOf(data);
    // Some signals are listed without pairs. Their details contain them.
    return canBeFollowed(data) && (!pairs.length || includesPair(pair, pairs));
  };
  return expertSignals(lang).pipe(
    switchMap((listedSignals) =>
      from(listedSignals.filter(mayTradePair)).pipe(
        mergeMap(
          (data, index) => loadDetails(lang, data).pipe(map((detailedSignal) => ({ index, detailedSignal }))),
          maxParallelRequests,
        ),
        toArray(),
      ),
    ),
    map((details) =>
      details
        .toSorted((left, right) => left.index - right.index)
        .flatMap(({ detailedSignal }) => readSignal(detailedSignal)),
    ),
  );
};

const ownSignals = (): Observable<CopySignal[]> =>
  queryUserSignalList().pipe(
    map((response) => response.flatMap(readOwnSignal)),
    catchError((error: unknown) => {
      const isSignedIn = Boolean(accountInfo.read().userId);
      // The response was lost, so the user may have signals that would be missing from the list.
      if (isSignedIn && isUnknown(error)) return throwError(() => error);
      // Guests have none, and still get the experts' signals.
      return of([]);
    }),
  );

/** Signals that trade a pair, the user's own first. */
export const copySignals = (pair: Pair): ServerQuery<CopySignal[]> => {
  const lang = localeData.read().locale;
  return {
    key: ['copySignals', lang, pair.base, pair.quote],
    queryFn: () =>
      forkJoin([ownSignals(), detailedExpertSignals(lang, pair)]).pipe(
        map((lists) => lists.flat().filter(({ pairs }) => includesPair(pair, pairs))),
      ),
  };
};
