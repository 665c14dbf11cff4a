import { Refusal } from '../../account/Refusal';
import type { Share } from '../../exchange/bots/bot';
import type { Asked } from '../../exchange/services/authenticatedRoute';
import { may } from '../rights';

const check = ({ world, userId }: Asked, right: Parameters<typeof may>[2]) => {
  if (!may(world, userId, right)) throw new Refusal(403, 'not allowed');
};
const shareOf = ({ exchange, body }: Asked): Partial<Share> =>
  exchange.holdings.shared(body.hm_order_id).share ?? {};

const places = {
  pushTop: { isOnTop: true },
  unPushTop: { isOnTop: false },
  new_home_kol_trading_bot_push: { isForExperts: true },
  un_new_home_kol_trading_bot_push: { isForExperts: false },
};

/** Puts a bot before all others, in the feed of all or in that of experts. */
export const moveBot = (asked: Asked) => {
  const action = String(asked.body.action);
  const place = Object.entries(places).find(([name]) => name === action)?.[1];
  if (!place) throw new Refusal(-1, 'unknown action');
  check(asked, 'isOnTop' in place ? 'bot_push_top' : 'new_home_kol_trading_bot_push');
  Object.assign(shareOf(asked), place);
  return {};
};

export const hideBot = (asked: Asked) => {
  check(asked, 'bot_push_hide');
  shareOf(asked).isHidden = asked.body.is_hidden === true;
  return {};
};
