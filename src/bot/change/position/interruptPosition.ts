import { $st } from '@/base/texts/translate';
import { positionChange } from '@/bot/arbitrage/positionChange';
import { interruptFsaAdjustPosition } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/readBot';
import { withProgress } from '@/bot/change/withProgress';

/** Stops an arbitrage from changing its position. The bot continues with its current one. */
export const interruptPosition = defineBotChange(
  (bot) => ({ direction: positionChange(bot) }),
  (bot) => {
    const { direction } = bot.seen;
    const messages = {
      adding: $st('fsa_order_open_position_interrupt_success'),
      reducing: $st('fsa_order_reduce_position_interrupt_success'),
    };
    const text = direction ? messages[direction] : $st('fsa_order_adjust_position_interrupt_success');
    return changeSetting(bot, {
      kind: 'interrupt',
      choice: {},
      send: (_, requestId) => withProgress(interruptFsaAdjustPosition(bot.orderType, bot.id, requestId)),
      // Records don't distinguish a stopped change from a completed one.
      isAlreadyApplied: () => false,
      done: text,
    });
  },
);
