import { defineBotChange } from '@/bot/change/defineBotChange';
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { loanEndOf } from './closingNotes';

/** Parts that close with a bot: ids of the bots in a group, or the running grids of a hedge. */
const closingPartsOf = (bot: ExchangeOrder): (string | undefined)[] =>
  bot.exchangeGroupOrder?.group_sub_order_types.map(({ hm_order_id: id }) => id) ?? activeSidesOf(bot);

/** Whether closing a group or a hedge closes only what the user saw. `side`: only this grid of a hedge closes. */
const closesOnlySeenParts = (
  bot: ExchangeOrder,
  seenParts: readonly (string | undefined)[],
  side?: HedgeSide,
): boolean => {
  const parts = closingPartsOf(bot);
  // Closing a grid ends the whole bot if the other one doesn't run any more.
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
    // Called for `displayed`, and for the latest record right before the request. `status` names the value in the error message.
    ifUnchanged: (bot) => {
      // Must be the same: a loan that has been renewed in the meantime returns the money a whole term later.
      const loanEnd = loanEndOf(bot);
      if (loanEnd) return { status: loanEnd };
      const hasParts = kindOf(bot.orderType)?.service.isGroup || bot.exchangeGridV4FuturesHedgeGridOrder;
      // Any other bot can be closed, whatever has changed.
      if (!hasParts) return undefined;
      // A boolean is a condition for the latest record.
      return { status: closesOnlySeenParts(bot, seenParts, side) };
    },
    // Only the precondition is needed here: `cancelSingleOrder` sends the request.
    run: ({ precondition }) => precondition,
  });
  return createPrecondition(displayed);
};
