// Lets tests cause rare events in the simulated exchange.

import { RejectedRequestError, respondInEnvelope } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { isJsonObject, type JsonObject } from '../../market/wire';
import { playCrowd } from '../demo/crowd';
import { type Exchange, exchangeOf } from '../exchange';
import { houseAccount } from '../ledger';
import { parseMoney } from '../money';

/** Delays the next transfer into or out of a bot, or lets it fail: `{ "delay": 3000, "end": "error" }`. */
const slowTransfer = ({ holdings }: Exchange, { delay = 3000, end = 'success' }: JsonObject) => {
  if (end !== 'success' && end !== 'error')
    throw new RejectedRequestError(-1, `no transfer ends as ${String(end)}`);
  holdings.slowNextTransfer({ delay: Number(delay), isFailing: end === 'error' });
};
/** Loses the next messages of a channel of the private stream: `{ "channel": "hm_order", "times": 2 }`. */
const loseMessages = ({ stream }: Exchange, { channel, times = 1 }: JsonObject) =>
  stream.lose(String(channel), Number(times));

/**
 * Changes a leader's bot: `{ "nickname": "Mira Tides", "does": "add", "amount": "500" }`. `does` is "add", "takeOut", "close", or
 * the name of another action of the bot: `{ "nickname": "Juno Rise", "does": "adjust_params", "settings": { "row": 20 } }`.
 * Actions that the bot itself doesn't support go to the first of its strategies that does.
 */
const runLeaderAction = (exchange: Exchange, { nickname, does, amount, settings }: JsonObject) => {
  // Bots may have trades that were due before this action.
  exchange.catchUp();
  const { holdings, ledger } = exchange;
  const leader = holdings
    .allShared()
    .find(({ status, share }) => status === 'open' && share?.settings.nickname === nickname);
  if (!leader)
    throw new RejectedRequestError(-1, `nobody called ${String(nickname)} has a running bot to copy`);
  const { userId, kind, pair, parts } = leader;
  const act = (action: string, body: JsonObject) => {
    const strategy = parts.find(({ status, bot }) => status === 'open' && bot.actions?.[action]);
    const isForWholeBot = action === 'cancel' || leader.bot.actions?.[action] || !strategy;
    holdings.act(userId, isForWholeBot ? leader.id : strategy.id, action, body);
  };
  // Copy bots call the investment "invest", all other bots "investment".
  const move = (direction: 'in' | 'out') =>
    act('transfer', { type: kind.type === 'copy_bot' ? 'invest' : 'investment', direction, amount });
  if (does === 'add') {
    // Pays for the addition.
    ledger.move(houseAccount, `${userId}/spot`, pair.quote, parseMoney(amount) ?? 0n, 'deposit');
    move('in');
  } else if (does === 'takeOut') move('out');
  else if (does === 'close') act('cancel', { close_sell_model: 'TO_QUOTE' });
  else act(String(does), isJsonObject(settings) ? settings : {});
  exchange.stream.flush();
};

/** Restricts a shared bot to invited users: `{ "hm_order_id": "1001", "isInviteOnly": true }`. */
const setInviteOnly = ({ holdings }: Exchange, { hm_order_id, isInviteOnly }: JsonObject) => {
  const { share } = holdings.shared(hm_order_id);
  if (share) share.isInviteOnly = isInviteOnly === true;
};

/** Creates many shared bots, to test long lists: `{ "bots": 200 }`. */
const createCrowd = (exchange: Exchange, { bots }: JsonObject) => {
  exchange.catchUp();
  playCrowd(exchange, Number(bots));
  exchange.stream.flush();
};

/** Simulates rare events and actions of other users. For tests: `sandbox.simulate('bots/crowd', { bots: 200 })`. */
export const exchangeSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const addSwitch = (path: string, act: (exchange: Exchange, body: JsonObject) => void) =>
      app.post<{ Body: JsonObject }>(path, ({ body }) =>
        respondInEnvelope(() => {
          act(exchangeOf(world), body);
          return body;
        }),
      );
    addSwitch('/bots/transfer', slowTransfer);
    addSwitch('/stream/lose', loseMessages);
    addSwitch('/bots/lead', runLeaderAction);
    addSwitch('/bots/invite-only', setInviteOnly);
    addSwitch('/bots/crowd', createCrowd);
  },
};
