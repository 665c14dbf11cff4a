// Simulates how moderators pin and hide bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Share } from '../../exchange/bots/share';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { hasRight } from '../rights';

const requireRight = ({ world, userId }: RequestContext, right: Parameters<typeof hasRight>[2]) => {
  if (!hasRight(world, userId, right)) throw new RejectedRequestError(403, 'not allowed');
};
/** Rejects bots that aren't shared, so `{}` is never returned. */
const shareOf = ({ exchange, body }: RequestContext): Partial<Share> =>
  exchange.holdings.shared(body.hm_order_id).share ?? {};

const flagsByAction = {
  pushTop: { isOnTop: true },
  unPushTop: { isOnTop: false },
  new_home_kol_trading_bot_push: { isPinnedForExperts: true },
  un_new_home_kol_trading_bot_push: { isPinnedForExperts: false },
};

/** Pins a bot to the top of the general feed ("pushTop") or of the experts' feed, or unpins it. */
export const moveBot = (context: RequestContext) => {
  const action = String(context.body.action);
  const flags = Object.entries(flagsByAction).find(([name]) => name === action)?.[1];
  if (!flags) throw new RejectedRequestError(-1, 'unknown action');
  requireRight(context, 'isOnTop' in flags ? 'bot_push_top' : 'new_home_kol_trading_bot_push');
  Object.assign(shareOf(context), flags);
  return {};
};

export const hideBot = (context: RequestContext) => {
  requireRight(context, 'bot_push_hide');
  shareOf(context).isHidden = context.body.is_hidden === true;
  return {};
};
