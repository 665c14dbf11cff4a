/*
 * Maps methods and paths to handlers for bots of the kind `dualAutoBot`. Reads look up a bot among
 * the user's own and the shared ones, and mostly answer with the record from `botToWire`, which
 * omits private fields for anyone but the owner. Changes name an action that `act` runs, while
 * `check` passes such a name to the exchange's own check. The handlers keep no state: they read
 * the holdings anew for each request, and only the list of supported coins is computed once, on
 * loading.
 */
import { Refusal } from '../../../account/Refusal';
import type { Holding } from '../../../exchange/bots/bot';
import type { Asked } from '../../../exchange/services/authenticatedRoute';
import { isItem, itemsOf } from '../../../market/wire';
import { dualAutoBot } from '../auto/dualAutoKind';
import { dualMarkets } from '../dualMarkets';
import { act, type Answers, create, find, holdingsOf } from './answers';
import { botToWire } from './botToWire';

/** One of the user's own bots, or a published one. */
const botOf = (asked: Asked): Holding => {
  const { exchange, query } = asked;
  const id = query.hm_order_id;
  // The user's own bots come first, including ended ones, as `holdingsOf` gets no `isOver`. Only
  // an id that isn't among them is looked up as a shared bot.
  const bot = holdingsOf(asked, [dualAutoBot]).find((own) => own.id === id) ?? exchange.holdings.shared(id);
  // Own bots are already filtered by kind, but a shared one can be of another kind.
  if (bot.kind !== dualAutoBot) throw new Refusal(-1, 'unknown order');
  return bot;
};
const order = (asked: Asked) => botToWire(asked, botOf(asked));
const origins = (asked: Asked) => {
  const record = order(asked);
  const { hold_base_amount, hold_currency_amount, auto_static } = record;
  // If `auto_static` isn't an object, the spread adds nothing and the totals are just the two held
  // amounts.
  return {
    list: [record],
    total_static: { hold_base_amount, hold_currency_amount, ...(isItem(auto_static) && auto_static) },
  };
};
const trades = (asked: Asked) => {
  const bot = botOf(asked);
  const { list }: { list?: unknown } = bot.bot.lists?.trades?.({}) ?? {};
  // The owner's `client_order_id` is removed from each trade when somebody else asks.
  const isOwn = bot.userId === asked.userId;
  return {
    list: itemsOf(list).map(({ client_order_id, ...trade }) =>
      isOwn ? { ...trade, client_order_id } : trade,
    ),
  };
};

/** By the id under which its owner shares it. */
const shared = (asked: Asked) => {
  const { name } = asked.query;
  const bot = asked.exchange.holdings
    .allShared()
    .find(({ id, kind, share }) => kind === dualAutoBot && (share?.id === name || id === name));
  if (!bot) throw new Refusal(40000300, 'this bot is not shared');
  return botToWire(asked, bot);
};

/** What the user has made like somebody else's, the newest first. */
const copies = (asked: Asked) =>
  holdingsOf(asked, [dualAutoBot])
    .filter(({ following }) => following?.leader.id === asked.query.copy_from)
    .map((bot) => botToWire(asked, bot));

const check = (action: string) => (asked: Asked) => {
  // `find` throws if the id belongs to another kind of investment, so the check only runs for
  // these bots.
  const { id } = find(asked, [dualAutoBot], asked.body.hm_order_id);
  return asked.exchange.holdings.check(asked.userId, id, action, asked.body);
};

/** Each pair once, with the coins that can be put into it. */
const support_coins = [...new Set(dualMarkets.map(({ base, quote }) => `${base} ${quote}`))].map((pair) => {
  const [base, quote] = pair.split(' ');
  const same = dualMarkets.filter((market) => market.base === base && market.quote === quote);
  return { base, quote, currencies: same.map(({ currency }) => currency) };
});

export const dualBotAnswers: Answers = {
  'GET dual_auto/config': () => ({ support_coins }),
  'POST dual_auto/invest': create(dualAutoBot, 'hm_order_id'),
  'GET dual_auto/invest': order,
  'GET dual_auto/invest/cycle/balances_line': (asked) => botOf(asked).bot.lists?.balances_line?.({}),
  'GET dual_auto/origin_order': order,
  'GET dual_auto/origin_orders': origins,
  'GET dual_auto/trades': trades,
  'GET dual_auto/share': shared,
  'GET dual_auto/copy/invest': (asked) => copies(asked)[0] ?? {},
  'GET dual_auto/copy/invests': (asked) => ({ list: copies(asked) }),
  'POST dual_auto/close': act(dualAutoBot, 'cancel'),
  'POST dual_auto/close/cancel': act(dualAutoBot, 'resume'),
  'POST dual_auto/redeem': act(dualAutoBot, 'redeem'),
  'POST dual_auto/params': act(dualAutoBot, 'adjust_params'),
  'POST dual_auto/note': act(dualAutoBot, 'note'),
  'POST dual_auto/transfer/cancel': act(dualAutoBot, 'cancel_transfer'),
  'POST dual_auto/invest/invest_in_check': check('invest'),
  'POST dual_auto/invest/invest_in': act(dualAutoBot, 'invest'),
  'POST dual_auto/invest/invest_out_check': check('take_out'),
  'POST dual_auto/invest/invest_out': act(dualAutoBot, 'take_out'),
};
