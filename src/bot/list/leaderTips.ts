import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import type { LeaderRange, LeaderTransfer, Tip } from '@/bot/card/BotPresentation';
import { botData, isClosing } from '@/bot/card/botState';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasMovingRange } from '@/bot/read/gridFields';
import {
  type Data,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { useClosedLeaderName } from './closedLeader';
import { markAsSeen, useNotices } from './leaderNotices';

// The card of a copied bot shows tips about changes by the leader, the owner of the original bot. Each has a button that repeats the
// change. The card also warns if the leader's bot has closed.

/** `quote_investment` is the leader's total investment after the transfer. */
const toTransfer = ({ amount, quote_investment }: Data): LeaderTransfer => ({
  amount: toOptionalText(amount) ?? '',
  total: toOptionalText(quote_investment) ?? '',
});

/** Whether the copy doesn't need the leader's new range: it has the same one, or moves its range by itself. */
const canIgnoreRange = (copy: ExchangeOrder | undefined, leaderRange: Data): boolean => {
  if (!copy) return false;
  const data = botData(copy);
  // The copy's range follows the price, so the user needn't change it.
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
        action: 'adjust',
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
 * Tips about changes by the leader of a copied bot. Tips about transfers disappear once the user has opened them. For views that
 * already render again when the bot changes, as this hook doesn't listen to such changes.
 */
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
  return changes.map((tip) => (tip.range ? tip : { ...tip, onOpened: () => markAsSeen(id) }));
};
