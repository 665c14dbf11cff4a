// Simulates the endpoints for bots with dual investments.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Holding } from '../../../exchange/bots/bot';
import type { RequestContext } from '../../../exchange/services/authenticatedRoute';
import { isJsonObject, jsonObjectsIn } from '../../../market/wire';
import { dualAutoBot } from '../auto/dualAutoKind';
import { dualMarkets } from '../dualMarkets';
import { create, type DualRoutes, find, holdingsOf, runInvestmentAction } from './answers';
import { botToWire } from './botToWire';

/** One of the user's bots, or a shared one. Rejects the request if there is none with this id. */
const botOf = (context: RequestContext): Holding => {
  const { exchange, query } = context;
  const id = query.hm_order_id;
  const bot =
    holdingsOf(context, [dualAutoBot]).find((candidate) => candidate.id === id) ??
    exchange.holdings.shared(id);
  if (bot.kind !== dualAutoBot) throw new RejectedRequestError(-1, 'unknown order');
  return bot;
};
/** A bot can consist of several orders. Here it is always one, so some routes for bots and orders return the same record. */
const botRecord = (context: RequestContext) => botToWire(context, botOf(context));
const botRecords = (context: RequestContext) => {
  const record = botRecord(context);
  const { hold_base_amount, hold_currency_amount, auto_static } = record;
  return {
    list: [record],
    total_static: { hold_base_amount, hold_currency_amount, ...(isJsonObject(auto_static) && auto_static) },
  };
};
const trades = (context: RequestContext) => {
  const bot = botOf(context);
  const { list }: { list?: unknown } = bot.bot.lists?.trades?.({}) ?? {};
  // Other users don't receive the owner's client ids.
  const isOwn = bot.userId === context.userId;
  return {
    list: jsonObjectsIn(list).map(({ client_order_id, ...trade }) =>
      isOwn ? { ...trade, client_order_id } : trade,
    ),
  };
};

/** Finds a shared bot by its share id or its own one. */
const sharedBot = (context: RequestContext) => {
  const { name } = context.query;
  const bot = context.exchange.holdings
    .allShared()
    .find(({ id, kind, share }) => kind === dualAutoBot && (share?.id === name || id === name));
  if (!bot) throw new RejectedRequestError(40000300, 'this bot is not shared');
  return botToWire(context, bot);
};

/** The user's copies of a bot, the newest first. */
const copies = (context: RequestContext) =>
  holdingsOf(context, [dualAutoBot])
    .filter(({ following }) => following?.leader?.id === context.query.copy_from)
    .map((bot) => botToWire(context, bot));

const previewAction = (action: string) => (context: RequestContext) => {
  const { id } = find(context, [dualAutoBot], context.body.hm_order_id);
  return context.exchange.holdings.check(context.userId, id, action, context.body);
};

/**
 * Each pair once, such as `{ base: 'BTC', quote: 'USDXO', currencies: ['USDT', 'USDC'] }`. `quote` is the currency of the index
 * price: USDXO is the dollar, which is not a coin. `currencies` are the coins for which `base` can be exchanged.
 */
const support_coins = [...new Set(dualMarkets.map(({ base, quote }) => `${base} ${quote}`))].map((pair) => {
  const [base, quote] = pair.split(' ');
  const marketsOfPair = dualMarkets.filter((market) => market.base === base && market.quote === quote);
  return { base, quote, currencies: marketsOfPair.map(({ currency }) => currency) };
});

export const dualBotRoutes: DualRoutes = {
  'GET dual_auto/config': () => ({ support_coins }),
  'POST dual_auto/invest': create(dualAutoBot, 'hm_order_id'),
  'GET dual_auto/invest': botRecord,
  'GET dual_auto/invest/cycle/balances_line': (context) => botOf(context).bot.lists?.balances_line?.({}),
  'GET dual_auto/origin_order': botRecord,
  'GET dual_auto/origin_orders': botRecords,
  'GET dual_auto/trades': trades,
  'GET dual_auto/share': sharedBot,
  'GET dual_auto/copy/invest': (context) => copies(context)[0] ?? {},
  'GET dual_auto/copy/invests': (context) => ({ list: copies(context) }),
  // The bot ends after its current round. Until then, the user can withdraw the request. "redeem" ends the round early, and the
  // bot with it.
  'POST dual_auto/close': runInvestmentAction(dualAutoBot, 'cancel'),
  'POST dual_auto/close/cancel': runInvestmentAction(dualAutoBot, 'resume'),
  'POST dual_auto/redeem': runInvestmentAction(dualAutoBot, 'redeem'),
  'POST dual_auto/params': runInvestmentAction(dualAutoBot, 'adjust_params'),
  'POST dual_auto/note': runInvestmentAction(dualAutoBot, 'note'),
  // Cancels a pending `invest_in` or `invest_out`, which are executed after the round.
  'POST dual_auto/transfer/cancel': runInvestmentAction(dualAutoBot, 'cancel_transfer'),
  'POST dual_auto/invest/invest_in_check': previewAction('invest'),
  'POST dual_auto/invest/invest_in': runInvestmentAction(dualAutoBot, 'invest'),
  'POST dual_auto/invest/invest_out_check': previewAction('take_out'),
  'POST dual_auto/invest/invest_out': runInvestmentAction(dualAutoBot, 'take_out'),
};
