import { tap } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { $st } from '@/base/texts/translate';
import type { Tip } from '@/bot/card/BotFace';
import { num } from '@/bot/card/figureTexts';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { fetchOrderNotificationList } from '@/trade_api/bots/botLists';
import { botOrders, botQuestions } from '@/trade_api/live/botOrders';
import { type Data, numberOf } from '@/trade_api/orders/fields';

/** What the leaders of copied bots have changed, by the copy's id. */
const notices = createLiveValue<Data>({});
const useNotices = notices.use;

const kinds: ReadonlySet<string> = new Set(['copy_bot', 'future_grid_v4', 'grid_v5']);

/** Asks for the copies among the bots of a list, all at once. */
export const useLeaderNotices = (ids: readonly string[]) => {
  const order_list = ids.flatMap((id) => {
    const bot = botOrders.get(id);
    const isCopy = bot?.isRunning && bot.copyFrom !== undefined && kinds.has(bot.orderType);
    return isCopy ? [{ hm_order_id: id, hm_order_type: bot.orderType }] : [];
  });
  useQuery({
    key: [...botQuestions, 'leaders', ...order_list.map((copy) => copy.hm_order_id)],
    ask: () =>
      fetchOrderNotificationList({ order_list }).pipe(
        tap((answer) => notices.set({ ...notices.get(), ...answer })),
      ),
    enabled: order_list.length > 0,
  });
};

/** Each leads to where the copy can be changed in the same way. */
export const leaderTips = (notice: unknown): Tip[] => {
  if (!isRecord(notice)) return [];
  const { adjust_params: range, invest_in, invest_out } = notice;
  const changes = [
    isRecord(range) && {
      text: $st('bot_card_leader_range', {
        low: num(numberOf(range.bottomForUI ?? range.bottom)),
        high: num(numberOf(range.topForUI ?? range.top)),
      }),
      action: 'leaderRange',
    },
    isRecord(invest_in) && { text: $st('bot_card_leader_added'), action: 'add' },
    isRecord(invest_out) && { text: $st('bot_card_leader_took_out'), action: 'reduce' },
  ];
  return changes.flatMap((change) => (change ? [{ level: 'hint', ...change } as const] : []));
};

/** What the leader of a copied bot has changed since it was copied. */
export const useLeaderTips = (id: string): Tip[] => leaderTips(useNotices()[id]);
