// Creates the records of simulated bots for dual investments.

import { type Holding, recordOf } from '../../../exchange/bots/bot';
import { formatMoney } from '../../../exchange/money';
import type { RequestContext } from '../../../exchange/services/authenticatedRoute';
import type { JsonObject } from '../../../market/wire';

/** Record of a bot. Private fields are only included for its owner. */
export const botToWire = ({ userId }: Pick<RequestContext, 'userId'>, holding: Holding): JsonObject => {
  const { client_order_id, ...record } = recordOf(holding);
  const { note, copy_from } = holding.names;
  const { leader, share = 0n } = holding.following ?? {};
  return {
    ...record,
    ...(holding.userId === userId && {
      client_order_id,
      note,
      ...(leader && { copy_from, copy_bot_name: leader.names.bot_name, share_ratio: formatMoney(share) }),
    }),
  };
};
