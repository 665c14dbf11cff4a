import { forkJoin, map, switchMap, tap } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/base/store/LocalStorage';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import type { LeaderRange, LeaderTransfer, Tip } from '@/bot/card/BotPresentation';
import { botData, isClosing } from '@/bot/card/botState';
import { endsWithTerm } from '@/bot/card/presentations/earn';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { publishedOrder } from '@/bot/published/publishedBot';
import { displayedPairText } from '@/bot/read/displayedPair';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { hasMovingRange } from '@/bot/read/spotGridRecord';
import {
  type Data,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { fetchOrderNotificationList } from './leaderNotifications';
import { listingOf } from './listings';

// A copy follows the bot of another user, the leader. It keeps its range and investment when the leader changes those, so its card
// shows a tip with a button that repeats the change. It also warns if the leader's bot has closed.

/**
 * Changes by the leaders of copied bots, by the id of the copy. A notice can have a new range (`adjust_params`), the last amount
 * added (`invest_in`) and the last one withdrawn (`invest_out`).
 */
const notices = createLiveValue<Data>({});
const useNotices = notices.use;

/** Storage key of the time up to which the user has seen the leader's transfers. */
const seenKey = (id: string) => `KEY_COPY_BOT_TIP_TYPE_TIME${id}`;

const transferTypes = ['invest_in', 'invest_out'] as const;

/** The later one of the leader's last addition and withdrawal. Only this one is shown. */
const latestTransferOf = (notice: Data) => {
  const [first, second] = transferTypes.flatMap((name) => {
    const transfer = notice[name];
    return isRecord(transfer) ? [{ name, transfer, time: toNumberOrZero(transfer.update_time) }] : [];
  });
  return first && second && second.time > first.time ? second : first;
};

/** Removes all transfers but the latest, and that one too if it is older than `seenAt`. Other changes stay. */
export const unseenNotices = (notice: unknown, seenAt = 0): Data => {
  if (!isRecord(notice)) return {};
  const { invest_in: _in, invest_out: _out, ...others } = notice;
  const latest = latestTransferOf(notice);
  return latest && latest.time >= seenAt ? { ...others, [latest.name]: latest.transfer } : others;
};

/** Hides the displayed transfer. A later one appears again. */
const markAsSeen = (id: string) => {
  const currentNotices = notices.get();
  const displayed = currentNotices[id];
  const transfer = isRecord(displayed) ? latestTransferOf(displayed) : undefined;
  if (!transfer) return;
  const seenAt = transfer.time + 1;
  notices.set({ ...currentNotices, [id]: unseenNotices(displayed, seenAt) });
  LocalStorage.set(seenKey(id), String(seenAt));
};

/** Polled, as there are no push messages for changes by leaders. */
const pollInterval = minute;

const fetchNotices = (copies: readonly { hm_order_id: string; hm_order_type: string }[]) =>
  forkJoin(
    copies.map((copy) =>
      LocalStorage.get(seenKey(copy.hm_order_id), '0').pipe(
        map((time) => ({ ...copy, timestamp: Number(time) || undefined })),
      ),
    ),
  ).pipe(
    switchMap((order_list) =>
      fetchOrderNotificationList({ order_list }).pipe(
        tap((response) => {
          const unseen = order_list.map(({ hm_order_id: id, timestamp }) => [
            id,
            unseenNotices(response[id], timestamp),
          ]);
          notices.set({ ...notices.get(), ...Object.fromEntries(unseen) });
        }),
      ),
    ),
  );

/** Loads the notices for all copies in a list with one request. */
export const useLeaderNotices = (ids: readonly string[]) => {
  const copies = ids.flatMap((id) => {
    const bot = botOrders.get(id);
    // Bots that were only started with copied settings don't follow a leader.
    const isCopy = bot?.isRunning && isFollow(bot) && listingOf(bot.orderType)?.showsLeaderChanges;
    return isCopy ? [{ hm_order_id: id, hm_order_type: bot.orderType }] : [];
  });
  useQuery({
    key: [...botQueryKey, 'leaders', ...copies.map((copy) => copy.hm_order_id)],
    queryFn: () => fetchNotices(copies),
    enabled: copies.length > 0,
    refetchInterval: pollInterval,
  });
};

/** `quote_investment` is the leader's total investment after the transfer. */
const toTransfer = ({ amount, quote_investment }: Data): LeaderTransfer => ({
  amount: toOptionalText(amount) ?? '',
  total: toOptionalText(quote_investment) ?? '',
});

/**
 * Whether the copy doesn't need the leader's new range: it already has the same one, or both ranges follow the price, so that
 * the leader's has moved since.
 */
const canIgnoreRange = (copy: ExchangeOrder | undefined, leaderRange: Data): boolean => {
  if (!copy) return false;
  const data = botData(copy);
  if (hasMovingRange(data)) return true;
  return ['top', 'bottom'].every(
    (limit) => toNumberOrZero(data[limit]) === toNumberOrZero(leaderRange[limit]),
  );
};

/** The leader's range in displayed prices (`ForUI`), which are inverted for coin-margined pairs. */
const displayedRangeOf = (range: Data): LeaderRange => ({
  bottom: toOptionalText(range.bottomForUI ?? range.bottom) ?? '',
  top: toOptionalText(range.topForUI ?? range.top) ?? '',
  row: toOptionalText(range.row),
});

/** Tips with actions that repeat the leader's change. Empty for copies that are closing or have ended. */
export const leaderTips = (notice: unknown, copy?: ExchangeOrder): Tip[] => {
  if (!isRecord(notice) || (copy && (!copy.isRunning || isClosing(copy)))) return [];
  const { adjust_params: range, invest_in, invest_out } = notice;
  const displayed = displayedRangeOf(toRecordOrEmpty(range));
  const changes = [
    isRecord(range) &&
      !canIgnoreRange(copy, range) && {
        text: $st('bot_card_leader_range', {
          low: $num(toNumberOrNaN(displayed.bottom)),
          high: $num(toNumberOrNaN(displayed.top)),
        }),
        action: 'leaderRange',
        range: displayed,
      },
    isRecord(invest_in) && {
      text: $st('bot_card_leader_added'),
      action: 'add',
      leader: toTransfer(invest_in),
    },
    isRecord(invest_out) && {
      text: $st('bot_card_leader_took_out'),
      action: 'takeOut',
      leader: toTransfer(invest_out),
    },
  ];
  return changes.flatMap((change) => (change ? [{ level: 'hint', ...change } as const] : []));
};

/**
 * Name of the copied bot if it has closed while its copy still runs. Undefined for copies that are closing or end with their
 * term, and for copies of a trader, which close with it.
 */
const useClosedLeaderName = (id: string): string | undefined => {
  const copy = botOrders.get(id);
  const outlivesLeader =
    copy?.isRunning &&
    !isClosing(copy) &&
    isFollow(copy) &&
    listingOf(copy.orderType)?.copySource !== 'trader' &&
    !endsWithTerm(copy);
  const { data: leader } = useQuery({
    ...publishedOrder({ id: copy?.copyFrom ?? '', type: copy?.orderType ?? '' }),
    enabled: outlivesLeader === true,
    refetchInterval: pollInterval,
  });
  if (!outlivesLeader || !leader || leader.isRunning) return undefined;
  // A copy that started later was deliberately created from a closed bot: no warning.
  const wasCopiedWhileRunning = copy.timestamp < (leader.closeTimestamp || Infinity);
  return wasCopiedWhileRunning ? (leader.botName ?? displayedPairText(copy)) : undefined;
};

/** Tips about changes by the leader of a copied bot. Tips about transfers disappear once the user has opened them. */
export const useLeaderTips = (id: string): Tip[] => {
  const st = useStr();
  const closedLeaderName = useClosedLeaderName(id);
  const allNotices = useNotices();
  const copy = botOrders.get(id);
  const changes = leaderTips(allNotices[id], copy);
  // Earlier changes are irrelevant after the leader's bot has closed.
  if (closedLeaderName !== undefined)
    return [
      { level: 'warning', text: st('bc_bot_order_follow_close', { bot: closedLeaderName }), action: 'close' },
    ];
  // The tip about a range disappears when the copy has the same one.
  return changes.map((tip) =>
    tip.action === 'leaderRange' ? tip : { ...tip, onOpened: () => markAsSeen(id) },
  );
};
