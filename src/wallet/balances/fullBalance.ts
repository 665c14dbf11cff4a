import { replaceEqualDeep } from '@tanstack/react-query';
import {
  catchError,
  debounceTime,
  EMPTY,
  exhaustMap,
  filter,
  forkJoin,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  scan,
  startWith,
  Subject,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { storedForUser } from '@/account/state/storedForUser';
import { isStreamHeard, streamMissed$ } from '@/account/stream/accountStream';
import { createLiveValue } from '@/base/store/liveValue';
import { createUserValues, useUserValue } from '@/base/store/userValue';
import { type Data, figureOf, idOf, recordsOf, textOf } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { userChange$ } from '@/network/user/userChange';
import { toText } from '@/network/values';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { AssetAPILib } from './AssetAPILib';
import {
  type BalanceGroup,
  type CoinRow,
  type FullBalanceSnapshot,
  MainGroupTypeEnum,
  spotGroups,
} from './balanceRecords';
import { paceRises$, paces, useBalancePace } from './balancePace';
import { lastBalancesKey } from './lastBalances';
import { readBalances, readCoinRow } from './readBalances';
import { wholeGroup } from './wholeGroup';

/** The complete list of spot coins, as it is told after each change. */
interface SpotBalancePush {
  balances: CoinRow[];
  timestamp: Numeric;
}
interface Pushed {
  type: 'ws_update';
  data: SpotBalancePush;
}
type Incoming = FullBalanceSnapshot | Pushed;
/** A figure that isn't told leaves the one that was known; a message without a list is no empty list. */
const toPushed = ({ balances, timestamp }: Data): Pushed[] =>
  Array.isArray(balances)
    ? [
        {
          type: 'ws_update',
          data: {
            balances: recordsOf(balances).map((row) => ({
              ...Object.fromEntries(Object.entries(row).filter(([, value]) => textOf(value) !== undefined)),
              coin: idOf(row.coin) ?? '',
            })),
            timestamp: figureOf(timestamp),
          },
        },
      ]
    : [];
const isPushed = (incoming: Incoming): incoming is Pushed => 'type' in incoming;

export const spotGroupOf = (snapshot?: FullBalanceSnapshot) =>
  snapshot?.bot_account?.detail?.find(({ type }) => type === MainGroupTypeEnum.spot);

const withSpotList = (
  snapshot: FullBalanceSnapshot,
  { list, timestamp, has_more }: Pick<BalanceGroup, 'list' | 'timestamp' | 'has_more'>,
): FullBalanceSnapshot => {
  const spot = spotGroupOf(snapshot);
  const detail = snapshot.bot_account?.detail?.map((group) =>
    group === spot ? { ...group, list, timestamp, has_more } : group,
  );
  return { ...snapshot, bot_account: { ...snapshot.bot_account, detail } };
};

/** An account that answers late is missing in the answer, and in its totals. Its money isn't gone: what was known stays. */
const withLate = (current: FullBalanceSnapshot, answer: FullBalanceSnapshot): FullBalanceSnapshot => {
  const late = (['bot_account', 'trader_account'] as const).filter(
    (name) => !answer[name]?.detail?.length && current[name]?.detail?.length,
  );
  if (!answer.circuit_breaker_tag?.length || !late.length) return answer;
  const { total_in_usdt, total_in_btc, prices } = current;
  return {
    ...answer,
    ...Object.fromEntries(late.map((name) => [name, current[name]])),
    total_in_usdt,
    total_in_btc,
    prices: { ...prices, ...answer.prices },
  };
};

/** What was told after an answer was written survives that answer. Groups and rows that say the same stay the same. */
const takeAnswer = (current: FullBalanceSnapshot | undefined, answer: FullBalanceSnapshot) => {
  const whole = current ? withLate(current, answer) : answer;
  const [known, fresh] = [spotGroupOf(current), spotGroupOf(whole)];
  const isKnownNewer = known && fresh && Number(known.timestamp) > Number(fresh.timestamp);
  return replaceEqualDeep(current, isKnownNewer ? withSpotList(whole, known) : whole) as FullBalanceSnapshot;
};

const takePush = (current: FullBalanceSnapshot | undefined, { balances, timestamp }: SpotBalancePush) => {
  const spot = spotGroupOf(current);
  if (!current || !spot) throw new Error('There is no list of coins yet');
  if (!Number(spot.timestamp) || !(Number(timestamp) > Number(spot.timestamp))) return current;
  const known = new Map((spot.list as CoinRow[] | undefined)?.map((row) => [row.coin, row]));
  const list = balances.map((row) => {
    const old = known.get(row.coin);
    return old ? (replaceEqualDeep(old, { ...old, ...row }) as CoinRow) : readCoinRow({ ...row });
  });
  const changed = withSpotList(current, { list, timestamp, has_more: false });
  // A total follows with the next answer. Until then, nobody to whom coins have come has nothing; what was there before is
  // worth nothing.
  const hasMore = ({ coin, assets }: CoinRow) => Number(assets) > Number(known.get(coin)?.assets ?? 0);
  const hasCome = Number(current.total_in_usdt) === 0 && list.some(hasMore);
  return hasCome ? { ...changed, total_in_usdt: undefined } : changed;
};

/** The balances after an answer of the service, or after a message of the account's stream. */
export const mergeBalanceData = (
  current: FullBalanceSnapshot | undefined,
  incoming: Incoming,
): FullBalanceSnapshot | undefined => {
  try {
    return isPushed(incoming) ? takePush(current, incoming.data) : takeAnswer(current, incoming);
  } catch (error) {
    const isUpdate = isPushed(incoming);
    report('balance_merge_error', { is_ws_update: isUpdate, has_current: Boolean(current) });
    report('balance_merge_error_message', {
      message: error instanceof Error ? error.message : toText(error),
    });
    return isUpdate ? current : incoming;
  }
};

const period = 5000;
/** Tells that something has changed which no stream tells. */
export const refreshes = new Subject<void>();
const answers = new Subject<{ app_lang: string; snapshot: FullBalanceSnapshot }>();

const isKnown = <Value>(value: Value | undefined): value is Value => value !== undefined;

const stale = createLiveValue(false);
userChange$.subscribe(() => stale.set(false));
/** Whether the last request has failed: what is shown, if anything, is from before. */
export const useBalancesStale = stale.use;

const isLong = ({ type, has_more }: BalanceGroup) => has_more && spotGroups.includes(type);

/**
 * Coins that don't fit on a group's first page can be sold and withdrawn like the others: none may be missing. Where the
 * others can't be had, those of the first page can still be used.
 */
const askBalances = (app_lang: string): Observable<FullBalanceSnapshot> =>
  AssetAPILib.getBalancesFull(app_lang).pipe(
    switchMap((snapshot) => {
      const groups = snapshot.bot_account?.detail ?? [];
      if (!groups.some(isLong)) return of(snapshot);
      return forkJoin(
        groups.map((group) =>
          isLong(group)
            ? wholeGroup(group, app_lang).pipe(
                map((list) => ({ ...group, list, has_more: false })),
                catchError(() => of(group)),
              )
            : of(group),
        ),
      ).pipe(map((detail) => ({ ...snapshot, bot_account: { ...snapshot.bot_account, detail } })));
    }),
  );

/** What the last run was told comes first: it is there at once, and without a line. */
const storedFirst = (asked: Observable<FullBalanceSnapshot>): Observable<FullBalanceSnapshot> => {
  let fresh: FullBalanceSnapshot | undefined;
  return storedForUser(lastBalancesKey, asked.pipe(tap((answer) => (fresh = answer)))).pipe(
    // A figure that wasn't told doesn't outlive being written down.
    map((answer) => (answer === fresh ? answer : { ...readBalances(answer), isStored: true })),
  );
};

/** Where only coins are shown whose changes are told, so many periods lie between two answers, in case that one was lost. */
const calmPeriods = 6;

/** Asked for at once, and then as often as what is shown needs it. Changed coins are shown before the answer. */
const followBalances = (app_lang: string, last?: FullBalanceSnapshot): Observable<FullBalanceSnapshot> => {
  const pushes = accountWebSocket.getSpotBalanceObservable().pipe(mergeMap(toPushed));
  let isFirst = last === undefined;
  const ask = () => {
    const asked = askBalances(app_lang).pipe(
      tap({ next: () => stale.set(false), error: () => stale.set(true) }),
    );
    if (!isFirst) return asked;
    isFirst = false;
    return storedFirst(asked);
  };
  // Totals follow each change of a coin. On a busy account these come faster than a slow line answers: they never end a
  // request that is under way.
  const turns = merge(
    timer(0, period).pipe(
      filter((turn) => turn % calmPeriods === 0 || paces.always > 0 || stale.get() || !isStreamHeard()),
    ),
    paceRises$,
    pushes.pipe(
      debounceTime(500),
      filter(() => paces.always > 0 || paces.afterChanges > 0),
    ),
  );
  const polled = merge(refreshes, streamMissed$).pipe(
    startWith(undefined),
    switchMap(() => turns.pipe(exhaustMap(() => ask().pipe(catchError(() => EMPTY))))),
  );
  const answered = answers.pipe(
    filter((answer) => answer.app_lang === app_lang),
    map(({ snapshot }) => snapshot),
  );
  return merge(polled, answered, pushes).pipe(scan(mergeBalanceData, last), filter(isKnown));
};

/** The balances of the signed-in user, with titles in a language. */
export const fullBalanceOf = createUserValues(followBalances);

/** With what all is worth; forms that only need to know how much there is have `useCoinBalances`. */
export const useBalancesFull = (app_lang: string, active = true): FullBalanceSnapshot | undefined => {
  useBalancePace('always', active);
  return useUserValue(fullBalanceOf(app_lang), active);
};

/** Lets all who show balances ask for them at once: after a change that no stream tells. */
export const RefreshBalancesFull = () => refreshes.next();

/** Asks anew, for who waits for the end of it: a failure is told. */
export const RefreshBalancesFullObservable = (app_lang: string): Observable<FullBalanceSnapshot> =>
  askBalances(app_lang).pipe(
    // The next user must not see what arrives late for this one.
    takeUntil(userChange$),
    tap((snapshot) => {
      stale.set(false);
      answers.next({ app_lang, snapshot });
    }),
  );
