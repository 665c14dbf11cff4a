import { $st } from '@/base/texts/translate';
import { positionChange } from '@/bot/arbitrage/positionChange';
import { interruptFsaAdjustPosition } from '@/bot/change/botActions';
import { changeSetting } from '@/bot/change/changeSetting';
import { withProgress } from '@/bot/change/withProgress';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Stops an arbitrage that is changing its position; the bot goes on with what it has. */
export const interruptPosition = (bot: ExchangeOrder) => {
  const way = positionChange(bot);
  const done = {
    adding: $st('fsa_order_open_position_interrupt_success'),
    reducing: $st('fsa_order_reduce_position_interrupt_success'),
  };
  const text = way ? done[way] : $st('fsa_order_adjust_position_interrupt_success');
  return changeSetting(bot, {
    what: 'interrupt',
    choice: {},
    send: (_, once) => withProgress(interruptFsaAdjustPosition(bot.orderType, bot.id, once)),
    // One that has come to its end by itself looks the same as one that was stopped.
    isSo: () => false,
    done: text,
  });
};
