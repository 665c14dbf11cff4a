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
import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { leverageOfCopy } from '@/bot/read/smartCopyRecord';
import { isUnknown } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import {
  queryKolStrategy,
  queryKolStrategyDetail,
  queryUserSignalList,
} from '@/community/strategies/strategyRequests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import {
  type Data,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalNumber,
  toOptionalText,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import {
  canBeFollowed,
  marketOfStrategy,
  nameOfSignal,
  parseStrategyTitle,
  tradedPairsOf,
} from './strategyFields';

// Signals that a new bot can follow. As in the server's records, a "signal" is a whole strategy, not a single advice to trade.
//
// `copySignals` lists those for a pair. If the user copies a bot, its signal can be missing there: `signalOfBot` reads it from the
// bot's record, and `signalShare` adds the expert's share of the profit.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** A signal that bots can follow: an expert's, or one of the user's own. */
export interface CopySignal {
  /** Empty for the signal of an existing bot whose record omits it. */
  id: string;
  name: string;
  /** Empty for the user's own. */
  expert: string;
  /** The expert's share of a copy's profit, 0.1 for 10%. Undefined for the user's own, for `signalOfBot`, and if omitted. */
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
const marketOf = (data: Data) => {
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

/** Adds the signal's own record, as lists can omit its market and its expert's share. */
const loadDetails = (lang: string, listedSignal: Data): Observable<Data[]> =>
  queryKolStrategyDetail(String(listedSignal.kol_signal_id), lang).pipe(
    map((response) => [{ ...listedSignal, ...response }]),
    // A rejection means that the signal was removed: skip it. If a response was lost, the whole list fails.
    catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of([]))),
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
        .flatMap(({ detailedSignal }) => detailedSignal)
        .flatMap(readSignal),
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

/** Current profit share of the expert, for signals that `copySignals` doesn't list: the records of copied bots omit it. */
export const signalShare = (pair: Pair, id: string): ServerQuery<Pick<CopySignal, 'share'>> => ({
  key: [...copySignals(pair).key, id],
  queryFn: () =>
    queryKolStrategyDetail(id, localeData.read().locale).pipe(
      map((signal) => ({ share: toOptionalNumber(signal.share_ratio) })),
      // Users' own signals have no public record, and no share.
      catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of({}))),
    ),
});

/**
 * Checks before a copy is created that the expert hasn't raised the profit share above the displayed one. Emits true, or fails
 * with an `OutdatedError`.
 */
export const isSignalShareUnchanged = (pair: Pair, { id, share }: CopySignal): Observable<boolean> =>
  share === undefined
    ? of(true)
    : queryKolStrategyDetail(id, localeData.read().locale).pipe(
        map((latest) => {
          if (toNumberOrNaN(latest.share_ratio) <= share) return true;
          void queries.refresh(copySignals(pair).key);
          throw new OutdatedError();
        }),
      );

/** Signal that an existing bot follows, read from the bot's own record. Undefined if that doesn't contain the signal's name. */
export const signalOfBot = (bot: ExchangeOrder): CopySignal | undefined => {
  const { base, quote, exchangeSCOrder: copy } = bot;
  const { kol_signal_id, kol_nickname, signal_type, signal_param } = botData(bot);
  const param =
    signal_param ?? (copy?.coins.find((coin) => coin.base === base) ?? copy?.coins[0])?.signal_param;
  const name = copy?.signalName || nameOfSignal(param);
  if (!name) return undefined;
  return {
    id: toOptionalText(kol_signal_id) ?? '',
    name,
    expert: toOptionalText(kol_nickname) ?? '',
    pairs: [{ base, quote }],
    type: toOptionalText(signal_type) ?? '',
    param,
    ...marketOf({ market: copy?.market, symbols: [{ base, quote }], default_leverage: leverageOfCopy(copy) }),
  };
};
