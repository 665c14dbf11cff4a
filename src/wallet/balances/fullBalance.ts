import { replaceEqualDeep } from '@tanstack/react-query';
import {
  catchError,
  debounceTime,
  EMPTY,
  exhaustMap,
  filter,
  map,
  merge,
  type Observable,
  scan,
  startWith,
  Subject,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs';
import { streamMissed$ } from '@/account/stream/accountStream';
import { createLiveValue } from '@/base/store/liveValue';
import { createUserValues, useUserValue } from '@/base/store/userValue';
import type { Numeric } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { userChange$ } from '@/network/user/userChange';
import { toText } from '@/network/values';
import { accountWebSocket } from '@/trade_api/live/accountWebSocket';
import { type Data, numberOf, recordsOf } from '@/trade_api/orders/fields';
import { AssetAPILib } from './AssetAPILib';
import {
  type BalanceGroup,
  type CoinRow,
  type FullBalanceSnapshot,
  MainGroupTypeEnum,
} from './balanceRecords';
import { withFigures } from './readBalances';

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
const toPushed = ({ balances, timestamp }: Data): Pushed => ({
  type: 'ws_update',
  data: {
    balances: recordsOf(balances).map((row) => ({ ...row, coin: String(row.coin) })),
    timestamp: numberOf(timestamp),
  },
});
const isPushed = (incoming: Incoming): incoming is Pushed => 'type' in incoming;

const spotGroupOf = (snapshot?: FullBalanceSnapshot) =>
  snapshot?.bot_account?.detail?.find(({ type }) => type === MainGroupTypeEnum.spot);

const withSpotList = (
  snapshot: FullBalanceSnapshot,
  { list, timestamp }: Pick<BalanceGroup, 'list' | 'timestamp'>,
): FullBalanceSnapshot => {
  const spot = spotGroupOf(snapshot);
  const detail = snapshot.bot_account?.detail?.map((group) =>
    group === spot ? { ...group, list, timestamp } : group,
  );
  return { ...snapshot, bot_account: { ...snapshot.bot_account, detail } };
};

/** What was told after an answer was written survives that answer. Groups and rows that say the same stay the same. */
const takeAnswer = (current: FullBalanceSnapshot | undefined, answer: FullBalanceSnapshot) => {
  const [known, fresh] = [spotGroupOf(current), spotGroupOf(answer)];
  const isKnownNewer = known && fresh && Number(known.timestamp) > Number(fresh.timestamp);
  return replaceEqualDeep(
    current,
    isKnownNewer ? withSpotList(answer, known) : answer,
  ) as FullBalanceSnapshot;
};

const takePush = (current: FullBalanceSnapshot | undefined, { balances, timestamp }: SpotBalancePush) => {
  const spot = spotGroupOf(current);
  if (!current || !spot) throw new Error('There is no list of coins yet');
  if (!Number(spot.timestamp) || !(Number(timestamp) > Number(spot.timestamp))) return current;
  const known = new Map((spot.list as CoinRow[] | undefined)?.map((row) => [row.coin, row]));
  const list = balances.map((row) => {
    const old = known.get(row.coin);
    return old ? (replaceEqualDeep(old, { ...old, ...row }) as CoinRow) : withFigures(row);
  });
  return withSpotList(current, { list, timestamp });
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

/** Asked for every five seconds, and at once when something has changed. Changed coins are shown before the answer. */
const followBalances = (app_lang: string, last?: FullBalanceSnapshot): Observable<FullBalanceSnapshot> => {
  const pushes = accountWebSocket.getSpotBalanceObservable().pipe(map(toPushed));
  const ask = () =>
    AssetAPILib.getBalancesFull(app_lang).pipe(
      tap({ next: () => stale.set(false), error: () => stale.set(true) }),
    );
  // Totals follow each change of a coin. On a busy account these come faster than a slow line answers: they never end a
  // request that is under way.
  const turns = merge(timer(0, period), pushes.pipe(debounceTime(500)));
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

export const useBalancesFull = (app_lang: string, active = true): FullBalanceSnapshot | undefined =>
  useUserValue(fullBalanceOf(app_lang), active);

/** Lets all who show balances ask for them at once: after a change that no stream tells. */
export const RefreshBalancesFull = () => refreshes.next();

/** Asks anew, for who waits for the end of it: a failure is told. */
export const RefreshBalancesFullObservable = (app_lang: string): Observable<FullBalanceSnapshot> =>
  AssetAPILib.getBalancesFull(app_lang).pipe(
    // The next user must not see what arrives late for this one.
    takeUntil(userChange$),
    tap((snapshot) => {
      stale.set(false);
      answers.next({ app_lang, snapshot });
    }),
  );
