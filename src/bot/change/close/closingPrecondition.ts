import { defineBotChange } from '@/bot/change/defineBotChange';
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { loanEndOf } from './closingNotes';

/** The parts that close with a bot: the bots of a group, or the running grids of a hedge. */
const closingPartsOf = (bot: ExchangeOrder): (string | undefined)[] =>
  bot.exchangeGroupOrder?.group_sub_order_types.map(({ hm_order_id: id }) => id) ?? activeSidesOf(bot);

/** Whether closing a group or a hedge still closes only what the user saw. `side`: only this grid of a hedge closes. */
const closesOnlySeenParts = (
  bot: ExchangeOrder,
  seenParts: readonly (string | undefined)[],
  side?: HedgeSide,
): boolean => {
  const parts = closingPartsOf(bot);
  // Both grids must still be running, as closing the last one ends the whole bot.
  if (side) return parts.length === hedgeSides.length;
  // Another device can have added a part. Parts that closed or left the group don't matter.
  return parts.every((part) => seenParts.includes(part));
};

/**
 * Precondition for closing a bot, checked right before the request. It fails if closing would now do more than the user has seen in
 * `displayed`: if another device has added a bot to a group, for example.
 */
export const closingPreconditionOf = (displayed: ExchangeOrder, side?: HedgeSide) => {
  const seenParts = closingPartsOf(displayed);
  const createPrecondition = defineBotChange({
    ifUnchanged: (bot) => {
      const loanEnd = loanEndOf(bot);
      // A loan that has been renewed in the meantime returns the money a whole term later.
      if (loanEnd) return { status: loanEnd };
      const hasParts = kindOf(bot.orderType)?.service.isGroup || bot.exchangeGridV4FuturesHedgeGridOrder;
      // All other bots close with what they hold by then.
      if (!hasParts) return undefined;
      // The returned values are compared with those of `displayed`, but `true` is always accepted.
      return { status: closesOnlySeenParts(bot, seenParts, side) };
    },
    // Only the precondition is needed here: `cancelSingleOrder` sends the request.
    run: ({ precondition }) => precondition,
  });
  return createPrecondition(displayed);
};
