import { forkJoin, map, switchMap, tap } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import type { LeaderMove, LeaderRange, Tip } from '@/bot/card/BotFace';
import { pairText } from '@/bot/card/figureTexts';
import { botData } from '@/bot/card/life';
import { botOrders, botQuestions } from '@/bot/live/botOrders';
import { publishedOrder } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { type Data, dataOf, numberOf, textOf, toNumberOrNaN } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { LocalStorage } from '@/network/store/LocalStorage';
import { isRecord } from '@/network/values';
import { listingOf } from './listings';
import { fetchOrderNotificationList } from './listRequests';

/** What the leaders of copied bots have changed, by the copy's id. */
const notices = createLiveValue<Data>({});
const useNotices = notices.use;

/** Since when the user knows what a copy's leader has done with the money. */
const seenKey = (id: string) => `KEY_COPY_BOT_TIP_TYPE_TIME${id}`;

const moves = ['invest_in', 'invest_out'] as const;

/** What a leader has done last with the money: whoever goes along with that need not know what came before. */
const latestMove = (notice: Data) => {
  const [first, second] = moves.flatMap((name) => {
    const move = notice[name];
    return isRecord(move) ? [{ name, move, time: numberOf(move.update_time) }] : [];
  });
  return first && second && second.time > first.time ? second : first;
};

/** What of a notice is still to be told: no money that has moved before `seenAt`. */
export const unseenPart = (notice: unknown, seenAt = 0): Data => {
  if (!isRecord(notice)) return {};
  const { invest_in: _in, invest_out: _out, ...others } = notice;
  const latest = latestMove(notice);
  return latest && latest.time >= seenAt ? { ...others, [latest.name]: latest.move } : others;
};

/** Money that moves later is told again, also while this is being read. */
const markSeen = (id: string) => {
  const known = notices.get();
  const shown = known[id];
  const move = isRecord(shown) ? latestMove(shown) : undefined;
  if (!move) return;
  const seenAt = move.time + 1;
  notices.set({ ...known, [id]: unseenPart(shown, seenAt) });
  LocalStorage.set(seenKey(id), String(seenAt));
};

/** No push tells what leaders do. */
const period = minute;

const ask = (copies: readonly { hm_order_id: string; hm_order_type: string }[]) =>
  forkJoin(
    copies.map((copy) =>
      LocalStorage.get(seenKey(copy.hm_order_id), '0').pipe(
        map((time) => ({ ...copy, timestamp: Number(time) || undefined })),
      ),
    ),
  ).pipe(
    switchMap((order_list) =>
      fetchOrderNotificationList({ order_list }).pipe(
        tap((answer) => {
          const unseen = order_list.map(({ hm_order_id: id, timestamp }) => [
            id,
            unseenPart(answer[id], timestamp),
          ]);
          notices.set({ ...notices.get(), ...Object.fromEntries(unseen) });
        }),
      ),
    ),
  );

/** Asks for the copies among the bots of a list, all at once. */
export const useLeaderNotices = (ids: readonly string[]) => {
  const copies = ids.flatMap((id) => {
    const bot = botOrders.get(id);
    // A bot that was only started with somebody's settings doesn't follow them any further.
    const isCopy = bot?.isRunning && isFollow(bot) && listingOf(bot.orderType)?.hearsLeader;
    return isCopy ? [{ hm_order_id: id, hm_order_type: bot.orderType }] : [];
  });
  useQuery({
    key: [...botQuestions, 'leaders', ...copies.map((copy) => copy.hm_order_id)],
    ask: () => ask(copies),
    enabled: copies.length > 0,
    pollEvery: period,
  });
};

const movedBy = ({ amount, quote_investment }: Data): LeaderMove => ({
  amount: textOf(amount) ?? '',
  total: textOf(quote_investment) ?? '',
});

/** A copy that trades between the same prices has gone along already, or its leader has changed something else. */
const hasRange = (copy: ExchangeOrder | undefined, range: Data) =>
  copy !== undefined &&
  ['top', 'bottom'].every((end) => numberOf(botData(copy)[end]) === numberOf(range[end]));

const rangeIn = (range: Data): LeaderRange => ({
  bottom: textOf(range.bottomForUI ?? range.bottom) ?? '',
  top: textOf(range.topForUI ?? range.top) ?? '',
  row: textOf(range.row),
});

/** Each leads to where the copy can be changed in the same way. */
export const leaderTips = (notice: unknown, copy?: ExchangeOrder): Tip[] => {
  if (!isRecord(notice)) return [];
  const { adjust_params: range, invest_in, invest_out } = notice;
  const shown = rangeIn(dataOf(range));
  const changes = [
    isRecord(range) &&
      !hasRange(copy, range) && {
        text: $st('bot_card_leader_range', {
          low: $num(toNumberOrNaN(shown.bottom)),
          high: $num(toNumberOrNaN(shown.top)),
        }),
        action: 'leaderRange',
        range: shown,
      },
    isRecord(invest_in) && { text: $st('bot_card_leader_added'), action: 'add', leader: movedBy(invest_in) },
    isRecord(invest_out) && {
      text: $st('bot_card_leader_took_out'),
      action: 'takeOut',
      leader: movedBy(invest_out),
    },
  ];
  return changes.flatMap((change) => (change ? [{ level: 'hint', ...change } as const] : []));
};

/** What the bot is called that this one was copied from, once it has ended. Only copies of a trader end with it. */
const useEndedLeader = (id: string): string | undefined => {
  const copy = botOrders.get(id);
  const isAsked = copy?.isRunning && isFollow(copy) && listingOf(copy.orderType)?.copiedBy !== 'trader';
  const { data: leader } = useQuery({
    ...publishedOrder({ id: copy?.copyFrom ?? '', type: copy?.orderType ?? '' }),
    enabled: isAsked === true,
    pollEvery: period,
  });
  // Who has begun a copy after the end of its leader knew of that.
  return isAsked && leader && !leader.isRunning && copy.timestamp < (leader.closeTimestamp || Infinity)
    ? (leader.botName ?? pairText(copy))
    : undefined;
};

/** What the leader of a copied bot has changed since it was copied. What is opened isn't told again. */
export const useLeaderTips = (id: string): Tip[] => {
  const st = useStr();
  const ended = useEndedLeader(id);
  const changes = leaderTips(useNotices()[id], botOrders.get(id));
  // Once the leader has ended, its earlier changes matter to nobody.
  if (ended !== undefined)
    return [{ level: 'warning', text: st('bc_bot_order_follow_close', { bot: ended }), action: 'close' }];
  return changes.map((tip) =>
    tip.action === 'leaderRange' ? tip : { ...tip, onOpened: () => markSeen(id) },
  );
};
