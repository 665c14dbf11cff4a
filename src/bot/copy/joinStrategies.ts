import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { postChange, withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Ids of the leader's strategies that a copy follows. Undefined if the server omits them. */
export const joinedStrategies = (copy: ExchangeOrder): string[] | undefined => {
  const { sub_order_ids: ids } = botData(copy);
  return Array.isArray(ids) ? ids.map(String) : undefined;
};

/** Starts further running strategies of the leader in a copy that already runs. */
export const joinStrategies = (copy: ExchangeOrder, ids: readonly string[]) =>
  changeSetting(withoutPrecondition(copy, 'starts the selected strategies at their current price'), {
    kind: 'strategies',
    choice: ids,
    send: (sub_order_ids, requestId) => postChange(copy, 'sync_strategies', { sub_order_ids }, requestId),
    isAlreadyApplied: (latest, selectedIds) => {
      const joinedIds = joinedStrategies(latest);
      return joinedIds && selectedIds.every((id) => joinedIds.includes(id));
    },
    // Strategies that have ended since the user selected them are left out, so the message doesn't mention any.
    done: $st('trade_changed_success'),
  });
