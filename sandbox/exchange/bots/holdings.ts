import { Refusal } from '../../account/Refusal';
import { isMaintained } from '../../market/maintenance';
import type { Pair } from '../../market/pairs';
import { type Item, isItem, itemsOf } from '../../market/wire';
import type { BotHistory, Holding, Kind } from './bot';
import { botToWire } from './botRecords';
import type { Core } from '../core';
import { openDesk } from './desk';
import { textOf, times } from '../money';
import { type SlowTransfer, transferLater } from './transferLater';

/** What buys or sells at once. */
const trading = new Set(['adjust_params', 'reduce', 'leverage', 'resume', 'update_portfolio', 'open_round']);

const nameFields = ['note', 'customize_name', 'copy_type', 'copy_from', 'bot_name'] as const;

/** The pair that a request names; bots of several coins are known by their first one. */
const pairOf = (core: Core, { base, quote = 'USDT', coins, portfolio = coins }: Item): Pair => {
  const first = itemsOf(portfolio).find((coin) => coin.base !== quote);
  const pair = core.market.find(`${String(base ?? first?.base)}/${String(quote)}`);
  if (!pair) throw new Refusal(-1, 'unknown pair');
  return pair;
};

/** What a copy runs has an id of its own, and can be looked at like any other bot. */
const innerOf = (copy: Holding): Holding | undefined =>
  copy.bot.inner && {
    ...copy,
    ...copy.bot.inner,
    names: { ...copy.names, copy_bot_order_id: copy.id },
    share: undefined,
  };

/** Everything that keeps a user's money for a while and works with it. */
export const createHoldings = (core: Core, kinds: readonly Kind[]) => {
  const { events, ledger, stream, priceOf } = core;
  const holdings = new Map<string, Holding>();
  const ends = new Map<string, (status: Holding['status'], reason?: string, options?: Item) => void>();
  let nextTransfer: SlowTransfer | undefined;
  const kindOf = (type: unknown): Kind => {
    const kind = kinds.find((known) => known.type === type);
    if (!kind) throw new Refusal(-1, `the sandbox has no bots of the kind ${String(type)}`);
    return kind;
  };

  const tell = (holding: Holding | undefined) => {
    if (!holding) return;
    for (const told of [holding, innerOf(holding)])
      if (told && told.kind.isBot !== false)
        stream.push(told.userId, 'hm_order', told.id, () => botToWire(told));
    core.tellBalance(holding.userId);
  };

  const copiesOf = (id: string) =>
    [...holdings.values()].filter(
      ({ bot, names, status }) => bot.follow && status === 'open' && names.copy_from === id,
    );

  const create = (userId: string, type: unknown, asked: Item) => {
    const kind = kindOf(type);
    const request = kind.complete?.(asked) ?? asked;
    const pair = pairOf(core, request);
    const { funds: wanted } = kind.terms(request, pair, core);
    const spot = `${userId}/spot`;
    const funds = wanted.map(([coin, amount, least = amount]) => {
      const balance = ledger.balance(spot, coin);
      if (balance < least) throw new Refusal(-2010, `insufficient balance ${textOf(amount)}`);
      return [coin, balance < amount ? balance : amount] as const;
    });

    const [id, createTime] = [core.createId(), events.now()];
    const purse = `${userId}/holding/${id}`;
    const history: BotHistory = { trades: [], transfers: [], invested: [], earned: [], paidOut: [] };
    for (const [coin, amount] of funds) {
      ledger.move(spot, purse, coin, amount, 'invest', id);
      const value = coin === pair.quote ? amount : times(priceOf(pair), amount);
      history.invested.push({ time: createTime, amount: value });
    }
    const { desk, leave } = openDesk(
      core,
      { id, userId, pair, purse, history },
      {
        changed: () => tell(holdings.get(id)),
        end: (reason, options) => ends.get(id)?.(reason ? 'canceled' : 'closed', reason, options),
      },
    );
    const holding: Holding = {
      id,
      userId,
      kind,
      pair,
      purse,
      request,
      history,
      createTime,
      bot: kind.start(desk, request),
      status: 'open',
      clientId: typeof request.client_order_id === 'string' ? request.client_order_id : undefined,
      closeTime: 0,
      changes: [],
      names: Object.fromEntries(nameFields.map((name) => [name, request[name]])),
    };
    ends.set(id, (status, reason, options = {}) => {
      ends.delete(id);
      leave();
      holding.bot.close(options);
      holding.last = holding.bot.record();
      Object.assign(holding, { status, reason, closeTime: events.now() });
      ledger.empty(purse, spot, 'return', id);
      tell(holding);
      if (holding.share?.settings.enable_follow_closed === false) return;
      for (const copy of copiesOf(id)) ends.get(copy.id)?.('canceled', 'follow_kol', options);
    });
    holdings.set(id, holding);
    tell(holding);
    return holding;
  };

  const find = (userId: string, id: unknown): Holding => {
    const holding =
      holdings.get(String(id)) ??
      [...holdings.values()].map(innerOf).find((inner) => inner?.id === String(id));
    if (holding?.userId !== userId) throw new Refusal(-1, 'unknown order');
    return holding;
  };
  /** What can be done to every bot, also to one that has ended. */
  const common: Record<string, (holding: Holding, body: Item) => unknown> = {
    cancel: ({ id, names }, body) => {
      const end = ends.get(id);
      if (!end) throw new Refusal(-8, 'the order has ended already');
      Object.assign(names, { close_note: body.close_note });
      end('canceled', 'user_cancel', body);
    },
    note: ({ names }, { note }) => Object.assign(names, { note }),
    customize_name: ({ names }, { customize_name }) => Object.assign(names, { customize_name }),
  };

  return {
    create,
    find,
    toWire: botToWire,
    /** A bot that its owner lets others copy. */
    shared: (id: unknown): Holding => {
      const holding = holdings.get(String(id));
      if (!holding?.share) throw new Refusal(40000300, 'this bot is not shared');
      return holding;
    },
    allShared: () => [...holdings.values()].filter(({ share }) => share),
    copiesOf,
    /** All bots that were ever made like another one, whoever has made them. */
    madeLike: (id: string) => [...holdings.values()].filter(({ names }) => names.copy_from === id),
    terms: (type: unknown, asked: Item) => {
      const kind = kindOf(type);
      const request = kind.complete?.(asked) ?? asked;
      return kind.terms(request, pairOf(core, request), core);
    },
    estimate: (type: unknown, request: Item) => {
      const { estimate } = kindOf(type);
      if (!estimate) throw new Refusal(-1, `nothing is known of a ${String(type)} beforehand`);
      return estimate(request, pairOf(core, request), core);
    },
    /** What an action on a running bot would come to. */
    check: (userId: string, id: unknown, action: string, body: Item): object => {
      const { bot, kind, status } = find(userId, id);
      const answer = bot.checks?.[action];
      if (!answer) throw new Refusal(-1, `${kind.type} can't tell about ${action}`);
      if (status !== 'open') throw new Refusal(-2011, 'order is not running');
      return answer(body);
    },
    mostPerPart: (type: unknown, request: Item) =>
      kindOf(type).mostPerPart?.(request, pairOf(core, request), core) ?? 0n,
    act: (userId: string, id: unknown, action: string, body: unknown): object => {
      const holding = find(userId, id);
      const { bot, kind, status, names } = holding;
      if (names.copy_bot_order_id) throw new Refusal(-1, 'this bot does what its leader does');
      const own = bot.actions?.[action];
      const known = common[action];
      if (!own && !known) throw new Refusal(-1, `${kind.type} can't ${action}`);
      if (own && status !== 'open') throw new Refusal(-2011, 'order is not running');
      const { base, quote, symbol } = holding.pair;
      if (trading.has(action) && isMaintained(symbol))
        throw new Refusal(-50004, 'the pair is under maintenance', { base, quote });
      const given = isItem(body) ? body : {};
      const run = () => {
        const answer = own ? own(given) : known?.(holding, given);
        if (own) {
          holding.changes.push({ time: events.now(), action, body: given });
          for (const copy of copiesOf(holding.id)) {
            copy.bot.follow?.(action, given);
            tell(copy);
          }
        }
        tell(holding);
        return isItem(answer) ? answer : {};
      };
      const slow = action === 'transfer' ? nextTransfer : undefined;
      if (!slow) return run();
      nextTransfer = undefined;
      return transferLater(core, slow, holding, given, run);
    },
    /** For tests: the next transfer into or out of a bot takes its time, or fails. */
    slowNextTransfer: (how: SlowTransfer) => {
      nextTransfer = how;
    },
    of: (userId: string) => [...holdings.values()].filter((holding) => holding.userId === userId),
  };
};
export type Holdings = ReturnType<typeof createHoldings>;
