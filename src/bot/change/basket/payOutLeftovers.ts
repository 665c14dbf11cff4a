import { $st } from '@/base/texts/translate';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { allocateSRSmallBalance } from '@/bot/change/portfolioSettings';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Whether a basket still has coins that were removed from it, in amounts that are too small to be sold. */
export const hasLeftovers = ({ exchangeSROrder: basket }: ExchangeOrder) =>
  basket?.coins.some(({ isDeleted, currentBaseAmount }) => isDeleted && currentBaseAmount > 0) ?? false;

/** Pays out what a basket still has of removed coins. */
export const payOutLeftovers = (bot: ExchangeOrder) =>
  changeSetting(withoutPrecondition(bot, 'pays out whatever is left by then'), {
    kind: 'leftovers',
    choice: {},
    send: (_, requestId) => allocateSRSmallBalance(bot.id, requestId),
    isAlreadyApplied: (latest) => !hasLeftovers(latest),
    done: $st('bot_leftovers_done'),
  });
