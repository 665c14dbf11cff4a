import { $st } from '@/base/texts/translate';
import { positionChange } from '@/bot/arbitrage/positionChange';
import { interruptFsaAdjustPosition } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { withProgress } from '@/bot/change/withProgress';

/**
 * Stops an arbitrage that is increasing or reducing its position, which takes a while. The bot continues with the position that it
 * has reached.
 */
export const interruptPosition = defineBotChange({
  // `bot.seen` below contains this value. Nothing is sent if it has changed since the user saw it.
  ifUnchanged: (bot) => ({ direction: positionChange(bot) }),
  run: (bot) => {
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
});
