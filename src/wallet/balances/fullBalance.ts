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
import { isStreamConnected, missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { createLiveValue } from '@/base/store/liveValue';
import { createUserValues, useUserValue } from '@/base/store/userValue';
import { userChange$ } from '@/network/user/userChange';
import { AssetAPILib } from './AssetAPILib';
import { askedEvery, calmTurns, paceRises$, paces, useBalancePace } from './balancePace';
import { type BalanceGroup, type FullBalanceSnapshot, spotGroups } from './balanceRecords';
import { lastBalancesKey } from './lastBalances';
import { mergeBalanceData, toPushed } from './mergeBalances';
import { readBalances } from './readBalances';
import { wholeGroup } from './wholeGroup';

/** Tells that something has changed which no stream tells. */
export const refreshes = new Subject<void>();
const answers = new Subject<{ app_lang: string; snapshot: FullBalanceSnapshot }>();

const isKnown = <Value>(value: Value | undefined): value is Value => value !== undefined;

const stale = createLiveValue(false);
const problem = createLiveValue<unknown>(undefined);
const tellAnswered = () => {
  stale.set(false);
  problem.set(undefined);
};
const tellFailed = (error: unknown) => {
  problem.set(error);
  stale.set(true);
};
userChange$.subscribe(tellAnswered);
/** Whether the last request has failed: what is shown, if anything, is from before. */
export const useBalancesStale = stale.use;
/** Why it has. */
export const useBalancesProblem = problem.use;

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

/** A first deposit may have come in since: a total of nothing is as good as unknown. */
const readStored = (answer: FullBalanceSnapshot): FullBalanceSnapshot => {
  // A figure that wasn't told doesn't outlive being written down.
  const stored = { ...readBalances(answer), isStored: true };
  return Number(stored.total_in_usdt) === 0 ? { ...stored, total_in_usdt: undefined } : stored;
};

/** Each answer is kept for the next start. At this one, what the last run was told comes first: at once, and without a line. */
const keepForStart = (
  asked: Observable<FullBalanceSnapshot>,
  isFirst: boolean,
): Observable<FullBalanceSnapshot> => {
  let fresh: FullBalanceSnapshot | undefined;
  return storedForUser(lastBalancesKey, asked.pipe(tap((answer) => (fresh = answer))), isFirst).pipe(
    map((answer) => (answer === fresh ? answer : readStored(answer))),
  );
};

/** Asked for at once, and then as often as what is shown needs it. Changed coins are shown before the answer. */
const followBalances = (app_lang: string, last?: FullBalanceSnapshot): Observable<FullBalanceSnapshot> => {
  const pushes = accountWebSocket.getSpotBalanceObservable().pipe(mergeMap(toPushed));
  let isFirst = last === undefined;
  const ask = () => {
    const asked = askBalances(app_lang).pipe(
      tap({ next: tellAnswered, error: tellFailed }),
      // What an account that answers late was known to hold is kept, too.
      map((answer) => mergeBalanceData(fullBalanceOf(app_lang).read(), answer) ?? answer),
    );
    const kept = keepForStart(asked, isFirst);
    isFirst = false;
    return kept;
  };
  // Totals follow each change of a coin. On a busy account these come faster than a slow line answers: they never end a
  // request that is under way.
  const turns = merge(
    timer(0, askedEvery).pipe(
      filter((turn) => turn % calmTurns === 0 || paces.always > 0 || stale.get() || !isStreamConnected()),
    ),
    paceRises$,
    pushes.pipe(
      debounceTime(500),
      filter(() => paces.always > 0 || paces.afterChanges > 0),
    ),
  );
  const polled = merge(refreshes, missedUpdates$).pipe(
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
      tellAnswered();
      answers.next({ app_lang, snapshot });
    }),
  );
