import { tap } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/base/store/LocalStorage';
import { botOrders, botQueryKey } from '@/bot/live/botOrders';
import { isFollow } from '@/bot/read/follows';
import { type Data, toNumberOrZero } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { currentValueOf } from '@/network/store/currentValueOf';
import { isRecord } from '@/network/values';
import { fetchOrderNotificationList } from './leaderNotifications';
import { listingOf } from './listings';

// A copy follows the bot of another user, the leader. It keeps its range and investment when the leader changes those. This file
// loads such changes, the notices, and `leaderTips.ts` shows them on the card of the copy.

/**
 * Changes by the leaders of copied bots, by the id of the copy. A notice can have a new range (`adjust_params`), the last amount
 * added (`invest_in`) and the last one withdrawn (`invest_out`).
 */
const notices = createLiveValue<Data>({});
export const useNotices = notices.use;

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
export const markAsSeen = (id: string) => {
  const currentNotices = notices.get();
  const displayed = currentNotices[id];
  const transfer = isRecord(displayed) ? latestTransferOf(displayed) : undefined;
  if (!transfer) return;
  // Later than the transfer, as `unseenNotices` keeps transfers of the same time.
  const seenAt = transfer.time + 1;
  notices.set({ ...currentNotices, [id]: unseenNotices(displayed, seenAt) });
  LocalStorage.set(seenKey(id), String(seenAt));
};

/** Polled, as there are no push messages for changes by leaders. */
export const pollInterval = minute;

const readSeenAt = (id: string): number | undefined =>
  Number(currentValueOf(LocalStorage.get(seenKey(id)))) || undefined;

const fetchNotices = (copies: readonly { hm_order_id: string; hm_order_type: string }[]) =>
  fetchOrderNotificationList({
    order_list: copies.map((copy) => ({ ...copy, timestamp: readSeenAt(copy.hm_order_id) })),
  }).pipe(
    tap((response) => {
      // Reads the times again, as the user can have seen a transfer during the request.
      const unseen = copies.map(({ hm_order_id: id }) => [id, unseenNotices(response[id], readSeenAt(id))]);
      notices.set({ ...notices.get(), ...Object.fromEntries(unseen) });
    }),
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
