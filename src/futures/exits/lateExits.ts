import { firstValueFrom } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { FollowUpHandler } from '@/change/recovery/followUps';
import { requireLivePrice } from '@/change/requireLivePrice';
import { queryPrice } from '@/futures/pair/queryPrice';
import { priceFormat } from '@/market/pair/priceFormat';
import { exitModes } from './exitModes';
import { wouldTriggerNow } from './exitProblems';
import { type LateOrder, stateOfOrder } from './lateOrder';
import { findMissingExits } from './setManualExits';

// Exits are the take-profit and the stop-loss of a position. They refer to the id of the order that opens it, so the app sends them
// after the order, as a follow-up. If the response to the order was lost, or the app was closed, it finds the order later. This
// file then decides whether the exits are still needed, and describes the order and its exits to the user.

/** Whether a stop-loss would close the position at once, as the price has passed it. */
const hasPassed = async ({ symbol, side, exits }: LateOrder): Promise<boolean> => {
  const passed = exits.map(async ({ mode, value, watched }) => {
    if (exitModes[mode].takesProfit) return false;
    const price = await firstValueFrom(requireLivePrice(queryPrice(symbol, watched)));
    return wouldTriggerNow(mode, side === 'BUY', value, price);
  });
  return (await Promise.all(passed)).includes(true);
};

/** Part of a follow-up that sets the exits of a new order. `orderOf` returns the order from the stored data and the response. */
export const lateExits = <Data, Reply>(
  orderOf: (data: Data, reply: Reply) => LateOrder | undefined,
): Required<
  Pick<FollowUpHandler<Data, Reply>, 'remaining' | 'noticeText' | 'noticeButton' | 'isUrgent'>
> => ({
  // Doesn't wait until other changes have ended: without its stop-loss, the position would be unprotected.
  isUrgent: true,
  noticeButton: 'tpsl_late_yes',
  // Decides whether the exits can still be set without asking the user.
  remaining: async (data, { reply, since, completed }) => {
    const order = orderOf(data, reply);
    if (!order) return 'nothing';
    const { stage } = await stateOfOrder(order);
    if (stage === 'ended') return 'nothing';
    const missing = await findMissingExits(order.targets, order.exits, { completed, since });
    if (!missing.length) return 'nothing';
    // A stop-loss that the price has passed would close the position at once, so the user decides.
    return stage !== 'waiting' && (await hasPassed(order)) ? 'askUser' : 'automatic';
  },
  // Describes the order. If the exits aren't set yet (`isDue`), the notice has a button for that, so the text also lists them.
  noticeText: async (data, { reply, isDue }) => {
    const order = orderOf(data, reply);
    if (!order) return '';
    const { text, stage } = await stateOfOrder(order);
    if (stage === 'ended') return text;
    if (!isDue) {
      // All existing exits count, whenever they were set.
      const missing = await findMissingExits(order.targets, order.exits, { completed: [], since: 0 });
      return missing.length ? text : [text, $st('exits_done')].join('\n');
    }
    const exits = order.exits.map(
      ({ mode, value }) => `${$st(exitModes[mode].title)} ${$num(value, priceFormat(order.symbol))}`,
    );
    const isPassed = stage !== 'waiting' && (await hasPassed(order));
    return [text, $st('tpsl_late', { exits: exits.join(', ') }), isPassed && $st('tpsl_late_passed')]
      .filter(Boolean)
      .join('\n');
  },
});
