import { replaceEqualDeep } from '@tanstack/react-query';
import { type Data, idOf, recordsOf, toNumberOrNaN } from '@/network/answer/fields';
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

/** The complete list of spot coins, as it is told after each change. */
interface SpotBalancePush {
  balances: CoinRow[];
  timestamp: Numeric;
}
/** What a message of the account's stream tells. */
interface Pushed {
  type: 'ws_update';
  data: SpotBalancePush;
}
type Incoming = FullBalanceSnapshot | Pushed;
/** A message without a list is no empty list. */
export const toPushed = ({ balances, timestamp }: Data): Pushed[] =>
  Array.isArray(balances)
    ? [
        {
          type: 'ws_update',
          data: {
            balances: recordsOf(balances).map((row) => ({ ...row, coin: idOf(row.coin) ?? '' })),
            timestamp: toNumberOrNaN(timestamp),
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
    return old
      ? replaceEqualDeep(old, { ...old, ...mergeUpdate({ ...old }, { ...row }) })
      : readCoinRow({ ...row });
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
