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
/** A message without a list is ignored, as it doesn't mean an empty list. */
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

/** Keeps the known balances and totals of an account that is missing in the response. */
const keepMissingAccounts = (
  current: FullBalanceSnapshot,
  answer: FullBalanceSnapshot,
): FullBalanceSnapshot => {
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

/** Applies a response, except for spot coins that the stream has updated since. Unchanged groups and rows stay identical. */
const applyResponse = (current: FullBalanceSnapshot | undefined, answer: FullBalanceSnapshot) => {
  const whole = current ? keepMissingAccounts(current, answer) : answer;
  const [known, fresh] = [spotGroupOf(current), spotGroupOf(whole)];
  const isKnownNewer = known && fresh && Number(known.timestamp) > Number(fresh.timestamp);
  return replaceEqualDeep(current, isKnownNewer ? withSpotList(whole, known) : whole) as FullBalanceSnapshot;
};

const applyUpdate = (current: FullBalanceSnapshot | undefined, { balances, timestamp }: SpotBalancePush) => {
  const spot = spotGroupOf(current);
  if (!current || !spot) throw new Error('There is no list of coins yet');
  if (!Number(spot.timestamp) || !(Number(timestamp) > Number(spot.timestamp))) return current;
  const known = new Map((spot.list as CoinRow[] | undefined)?.map((row) => [row.coin, row]));
  const list = balances.map((row) => {
    const old = known.get(row.coin);
    return old
      ? replaceEqualDeep(old, { ...old, ...mergeUpdate({ ...old }, { ...row }) })
      : readCoinRow({ ...row });
  });
  const changed = withSpotList(current, { list, timestamp, has_more: false });
  // The next response contains the new total. Until then, a total of 0 is unknown if coins have arrived. Coins that were there
  // before are worthless.
  const hasMore = ({ coin, assets }: CoinRow) => Number(assets) > Number(known.get(coin)?.assets ?? 0);
  const haveCoinsArrived = Number(current.total_in_usdt) === 0 && list.some(hasMore);
  return haveCoinsArrived ? { ...changed, total_in_usdt: undefined } : changed;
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
