import { replaceEqualDeep } from '@tanstack/react-query';
import { type Data, toNumberOrNaN, toOptionalId, toRecordList } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import type { Numeric } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { toText } from '@/network/values';
import {
  type BalanceGroup,
  type CoinRow,
  type FullBalanceSnapshot,
  MainGroupTypeEnum,
} from './balanceRecords';
import { readCoinRow } from './readBalances';

// The user's balances come from two sources. Responses of the balance service contain all accounts with their values. In between,
// the account's stream sends the amounts of the spot coins after each change, but no values. `mergeBalanceData` combines both.

/** Complete list of spot coins, sent after each change. */
interface SpotBalancePush {
  balances: CoinRow[];
  timestamp: Numeric;
}
/** Update from the account's stream. */
interface StreamUpdate {
  type: 'ws_update';
  data: SpotBalancePush;
}
type Incoming = FullBalanceSnapshot | StreamUpdate;
/** Parses a message of the stream. Returns no update if the message lacks the list, as that doesn't mean an empty list. */
export const toStreamUpdates = ({ balances, timestamp }: Data): StreamUpdate[] =>
  Array.isArray(balances)
    ? [
        {
          type: 'ws_update',
          data: {
            balances: toRecordList(balances).map((row) => ({ ...row, coin: toOptionalId(row.coin) ?? '' })),
            timestamp: toNumberOrNaN(timestamp),
          },
        },
      ]
    : [];
const isStreamUpdate = (incoming: Incoming): incoming is StreamUpdate => 'type' in incoming;

/** Despite its name, `bot_account` also contains the spot account. */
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

/**
 * If the server couldn't load an account, the response lacks it, and its totals are too low. This adds the last known balances of
 * the account, and keeps the last totals.
 */
const keepMissingAccounts = (
  current: FullBalanceSnapshot | undefined,
  response: FullBalanceSnapshot,
): FullBalanceSnapshot => {
  const missingAccounts = (['bot_account', 'trader_account'] as const).filter(
    (name) => !response[name]?.detail?.length,
  );
  // `circuit_breaker_tag` lists accounts that the server couldn't load. Without it, a missing account is empty.
  const haveAccountsFailed = Boolean(response.circuit_breaker_tag?.length);
  if (!haveAccountsFailed || !missingAccounts.length) return response;
  // Balances that were stored before a restart have passed this function already.
  if (response.isStored) return response;
  const { total_in_usdt, total_in_btc, prices } = current ?? {};
  const knownAccounts = missingAccounts.filter((name) => current?.[name]?.detail?.length);
  return {
    ...response,
    ...Object.fromEntries(knownAccounts.map((name) => [name, current?.[name]])),
    total_in_usdt,
    total_in_btc,
    prices: { ...prices, ...response.prices },
  };
};

/** Applies a response, except for spot coins that the stream has updated since. Unchanged groups and rows stay identical. */
const applyResponse = (current: FullBalanceSnapshot | undefined, response: FullBalanceSnapshot) => {
  const completeResponse = keepMissingAccounts(current, response);
  const [currentSpot, responseSpot] = [spotGroupOf(current), spotGroupOf(completeResponse)];
  const isCurrentNewer =
    currentSpot && responseSpot && Number(currentSpot.timestamp) > Number(responseSpot.timestamp);
  return replaceEqualDeep(
    current,
    isCurrentNewer ? withSpotList(completeResponse, currentSpot) : completeResponse,
  ) as FullBalanceSnapshot;
};

/** Whether an update has no new values. */
const hasSameFields = (current: CoinRow, update: CoinRow) => {
  for (const name in update)
    if (update[name as keyof CoinRow] !== current[name as keyof CoinRow]) return false;
  return true;
};

const withoutZeroTotal = <Balances extends { total_in_usdt?: Numeric }>(balances: Balances): Balances =>
  Number(balances.total_in_usdt) === 0 ? { ...balances, total_in_usdt: undefined } : balances;

/**
 * Replaces totals of 0 by `undefined`, so that they count as unknown until the next response. Call this if coins may have arrived
 * since the last response: with a total of 0, users would be told to deposit money that they already have.
 */
export const withoutZeroTotals = (snapshot: FullBalanceSnapshot): FullBalanceSnapshot => ({
  ...withoutZeroTotal(snapshot),
  bot_account: snapshot.bot_account && withoutZeroTotal(snapshot.bot_account),
});

const applyUpdate = (current: FullBalanceSnapshot | undefined, { balances, timestamp }: SpotBalancePush) => {
  const spot = spotGroupOf(current);
  if (!current || !spot) throw new Error('There is no list of coins yet');
  // Responses and updates can arrive in the wrong order, so an older update must not replace a newer list. Without the list's time,
  // it is unknown which one is newer, and the list stays until the next response.
  const isListTimeKnown = Boolean(Number(spot.timestamp));
  const isUpdateNewer = Number(timestamp) > Number(spot.timestamp);
  if (!isListTimeKnown || !isUpdateNewer) return current;
  const currentRows = new Map((spot.list as CoinRow[] | undefined)?.map((row) => [row.coin, row]));
  const list = balances.map((row) => {
    const currentRow = currentRows.get(row.coin);
    if (!currentRow) return readCoinRow({ ...row });
    // Updates repeat all coins, of which most are unchanged.
    if (hasSameFields(currentRow, row)) return currentRow;
    // Omits the empty fields of the update: they mean that the value is unchanged.
    const updatedFields = mergeUpdate(undefined, { ...row });
    const updatedRow: CoinRow = { ...currentRow, ...updatedFields };
    return replaceEqualDeep(currentRow, updatedRow);
  });
  const updatedSnapshot = withSpotList(current, { list, timestamp, has_more: false });
  // The stream sends no totals, so the last one is outdated if the user has received coins.
  const haveCoinsArrived = list.some(
    ({ coin, assets }) => Number(assets) > Number(currentRows.get(coin)?.assets ?? 0),
  );
  return haveCoinsArrived ? withoutZeroTotals(updatedSnapshot) : updatedSnapshot;
};

/** Merges a response of the balance service, or an update from the stream, into the known balances. */
export const mergeBalanceData = (
  current: FullBalanceSnapshot | undefined,
  incoming: Incoming,
): FullBalanceSnapshot | undefined => {
  try {
    return isStreamUpdate(incoming) ? applyUpdate(current, incoming.data) : applyResponse(current, incoming);
  } catch (error) {
    const isUpdate = isStreamUpdate(incoming);
    report('balance_merge_error', { is_ws_update: isUpdate, has_current: Boolean(current) });
    report('balance_merge_error_message', {
      message: error instanceof Error ? error.message : toText(error),
    });
    return isUpdate ? current : incoming;
  }
};
