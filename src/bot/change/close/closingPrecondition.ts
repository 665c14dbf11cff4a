import { defineBotChange } from '@/bot/change/defineBotChange';
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mustStayTrue } from '@/change/createChangeDefiner';
import { loanEndOf } from './closingNotes';

/** Parts that close with a bot: ids of the bots in a group, or the running grids of a hedge. */
const closingPartsOf = (bot: ExchangeOrder): (string | undefined)[] =>
  bot.exchangeGroupOrder?.group_sub_order_types.map(({ hm_order_id: id }) => id) ?? activeSidesOf(bot);

/**
 * Precondition for closing a bot, checked right before the request. It fails if closing would now do more than the user has seen in
 * `displayed`: if another device has added a bot to a group, for example. `side`: only this grid of a hedge closes.
 */
export const closingPreconditionOf = (displayed: ExchangeOrder, side?: HedgeSide) => {
  const seenParts = closingPartsOf(displayed);
  const createPrecondition = defineBotChange({
    // Called for `displayed`, and for the latest record right before the request. If the results differ, the bot isn't closed, and
    // the error message says that its "status" has changed.
    ifUnchanged: (bot) => {
      // A loan that has been renewed in the meantime has another end: it would return the money a whole term later.
      const loanEnd = loanEndOf(bot);
      if (loanEnd) return { status: loanEnd };
      const hasParts = kindOf(bot.orderType)?.service.isGroup || bot.exchangeGridV4FuturesHedgeGridOrder;
      // Any other bot can be closed, whatever has changed.
      if (!hasParts) return undefined;
      const parts = closingPartsOf(bot);
      // Closing one grid of a hedge would end the whole bot if the other grid has closed in the meantime.
      if (side) return { status: mustStayTrue(parts.length === hedgeSides.length) };
      // Another device can have added a part. Parts that closed or left the group don't matter.
      return { status: mustStayTrue(parts.every((part) => seenParts.includes(part))) };
    },
    // Only the precondition is needed here: `cancelSingleOrder` sends the request.
    run: ({ precondition }) => precondition,
  });
  return createPrecondition(displayed);
};
