/*
 * Runs bots on money set aside from a user's spot account. `create` checks the terms of the bot's
 * kind, moves the funds to a purse of their own and starts the bot with a desk, through which it
 * trades, waits and reports changes. Requests from the user arrive through `act`, which prefers
 * the bot's own actions to the common ones. However a bot ends, its waits are stopped, it closes,
 * and the rest of the purse returns to the spot account.
 */
import { Refusal } from '../account/Refusal';
import { type Item, isItem } from '../market/wire';
import type { Pair } from '../market/pairs';
import type { Core } from './core';
import type { Purse } from './ledger';
import { type Money, textOf } from './money';
import { type Deal, trade } from './spot/trade';

/** What a bot may do with the money that it was given. Whatever it waits for ends with it. */
export interface Desk {
  id: string;
  pair: Pair;
  purse: Purse;
  now: () => number;
  price: () => Money;
  balance: (coin: string) => Money;
  /**
   * Trades at the current price if none is given.
   */
  trade: (side: Deal['side'], amount: Money, price?: Money) => Deal;
  /**
   * The returned function cancels the wait early.
   */
  at: (time: number, act: () => void) => () => void;
  atPrice: (side: 'below' | 'above', price: Money, act: () => void) => () => void;
  /** Something that the user can see is different now. */
  changed: () => void;
  /**
   * Closes the bot and returns its money. Further calls do nothing once it has ended.
   */
  end: (reason: string) => void;
  core: Core;
}

/** A running bot of some kind. */
export interface Bot {
  /** What only its kind has. */
  record: () => object;
  /** Sells what must be sold; its purse goes back to the user afterwards. */
  close: (options: Item) => void;
  /**
   * An action with the name of a common one, such as `cancel`, replaces it. The result is the
   * response; nothing becomes an empty record.
   */
  actions?: Record<string, (body: Item) => unknown>;
}

export interface Terms {
  /** What it takes from the user's spot account. */
  funds: [coin: string, amount: Money][];
  /** The smallest investment, as check paths tell it. */
  least: Money;
}

/** A kind of bot: what it asks for, and how it lives. */
export interface Kind {
  type: string;
  /** Refuses what can't be started. What has passed is accepted. */
  terms: (request: Item, pair: Pair, core: Core) => Terms;
  /**
   * Called when the funds are already in the purse. The bot may use `changed` and `end` only after
   * this has returned, as both need the holding that is made from its result.
   */
  start: (desk: Desk, request: Item) => Bot;
}

interface Holding {
  id: string;
  userId: string;
  kind: Kind;
  pair: Pair;
  request: Item;
  clientId?: string;
  createTime: number;
  /**
   * 0 while the bot is running.
   */
  closeTime: number;
  status: 'open' | 'closed' | 'canceled';
  reason?: string;
  names: Item;
  bot: Bot;
  /** How it stood when it ended. */
  last?: object;
}

/**
 * Fields of the request that are repeated at the top level of the record. Users can change the
 * first two later.
 */
const nameFields = ['note', 'customize_name', 'copy_type', 'copy_from', 'bot_name'] as const;

/** Everything that keeps a user's money for a while and works with it. */
export const createHoldings = (core: Core, kinds: readonly Kind[]) => {
  const { events, ledger, stream } = core;
  const holdings = new Map<string, Holding>();
  const kindOf = (type: unknown): Kind => {
    const kind = kinds.find((known) => known.type === type);
    if (!kind) throw new Refusal(-1, `the sandbox has no bots of the kind ${String(type)}`);
    return kind;
  };
  // One purse per holding, so that bots of the same user can't spend each other's money.
  const purseOf = ({ userId, id }: Pick<Holding, 'userId' | 'id'>) => `${userId}/holding/${id}`;

  // The bot's record comes last and so wins over request fields of the same name. After the end,
  // the stored record is used instead of asking the bot. The inner status is "canceled" for every
  // ended bot; only the outer one tells "closed" and "canceled" apart.
  const toWire = (holding: Holding) => {
    const { id, userId, kind, pair, request, clientId, status, reason, names, bot, last } = holding;
    return {
      hm_order_id: id,
      client_order_id: clientId,
      hm_order_type: kind.type,
      user_id: userId,
      base: pair.base,
      quote: pair.quote,
      exchange: pair.market,
      status,
      create_time: holding.createTime,
      close_time: holding.closeTime,
      ...names,
      hm_order_data: {
        ...request,
        status: status === 'open' ? 'running' : 'canceled',
        reason_by: reason,
        ...(last ?? bot.record()),
      },
    };
  };
  // Sends the balance too, as most changes of a holding also move money.
  const tell = (holding: Holding) => {
    stream.push(holding.userId, 'hm_order', holding.id, () => toWire(holding));
    core.tellBalance(holding.userId);
  };

  const pairOf = ({ base, quote }: Item): Pair => {
    const pair = core.market.find(`${String(base)}/${String(quote)}`);
    if (!pair) throw new Refusal(-1, 'unknown pair');
    return pair;
  };

  const create = (userId: string, type: unknown, request: Item) => {
    const [kind, pair] = [kindOf(type), pairOf(request)];
    const { funds } = kind.terms(request, pair, core);
    const spot = `${userId}/spot`;
    // Checks all coins before the first transfer, so a refusal can't leave a part of the funds in
    // the purse.
    for (const [coin, amount] of funds)
      if (ledger.balance(spot, coin) < amount)
        throw new Refusal(-2010, `insufficient balance ${textOf(amount)}`);

    const id = core.createId();
    const purse = purseOf({ userId, id });
    for (const [coin, amount] of funds) ledger.move(spot, purse, coin, amount, 'invest', id);
    // Functions that stop the timers and price watches of this bot, for `end` to call.
    const waits = new Set<() => void>();
    const keep = (stop: () => void) => {
      waits.add(stop);
      return () => {
        stop();
        waits.delete(stop);
      };
    };
    // The order matters: waits stop first, so that none acts on a closing bot, and `close` sells
    // while the purse still holds the coins. The status remains "open" until `close` is done, so
    // `close` must not call `end` itself.
    const end = (reason: string, options: Item = {}, status: Holding['status'] = 'closed') => {
      if (holding.status !== 'open') return;
      for (const stop of waits) stop();
      bot.close(options);
      // Taken after the final sales but before the purse is emptied, so the record can still show
      // what the bot ended with.
      holding.last = bot.record();
      Object.assign(holding, { status, reason, closeTime: events.now() });
      ledger.empty(purse, spot, 'return', id);
      tell(holding);
    };
    const desk: Desk = {
      id,
      pair,
      purse,
      core,
      now: events.now,
      price: () => core.priceOf(pair),
      balance: (coin) => ledger.balance(purse, coin),
      trade: (side, amount, price = core.priceOf(pair)) =>
        trade(ledger, pair, { side, amount, price }, { from: purse, of: id }),
      at: (time, act) => keep(events.at(time, act)),
      atPrice: (side, price, act) =>
        keep(events.atPrice({ pair, kind: 'last' }, side, Number(textOf(price)), act)),
      changed: () => tell(holding),
      end,
    };
    const bot = kind.start(desk, request);
    const holding: Holding = {
      id,
      userId,
      kind,
      pair,
      request,
      bot,
      status: 'open',
      clientId: typeof request.client_order_id === 'string' ? request.client_order_id : undefined,
      createTime: events.now(),
      closeTime: 0,
      names: Object.fromEntries(nameFields.map((name) => [name, request[name]])),
    };
    holdings.set(id, holding);
    ends.set(id, end);
    tell(holding);
    return holding;
  };
  // Each function belongs to the waits and the purse of one `create` call, so the common `cancel`
  // finds it here by id.
  const ends = new Map<string, (reason: string, options: Item, status?: Holding['status']) => void>();

  const find = (userId: string, id: unknown): Holding => {
    const holding = holdings.get(String(id));
    // Holdings of other users are refused just like unknown ids.
    if (holding?.userId !== userId) throw new Refusal(-1, 'unknown order');
    return holding;
  };
  /** What every bot can do, whatever its kind. */
  const common: Record<string, (holding: Holding, body: Item) => unknown> = {
    // The body goes to the bot's `close` as its options. Bots that end by themselves get the
    // status "closed" instead.
    cancel: ({ id }, body) => ends.get(id)?.('user', body, 'canceled'),
    note: ({ names }, { note }) => Object.assign(names, { note }),
    customize_name: ({ names }, { customize_name }) => Object.assign(names, { customize_name }),
  };

  return {
    create,
    find,
    toWire,
    // Tells the terms without starting a bot or moving money; refuses the same requests as
    // `create` does for its kind and pair.
    terms: (type: unknown, request: Item) => kindOf(type).terms(request, pairOf(request), core),
    act: (userId: string, id: unknown, action: string, body: unknown) => {
      const holding = find(userId, id);
      const given = isItem(body) ? body : {};
      if (holding.status !== 'open') throw new Refusal(-2011, 'order is not running');
      const own = holding.bot.actions?.[action];
      // Stays undefined if neither the bot nor the common actions know the name, which is refused
      // below.
      const act = own ? () => own(given) : common[action] && (() => common[action]?.(holding, given));
      if (!act) throw new Refusal(-1, `${holding.kind.type} can't ${action}`);
      const answer = act();
      // Sent after the action, so that the record shows its result.
      tell(holding);
      return answer ?? {};
    },
    // Includes ended holdings, in the order of their creation.
    of: (userId: string) => [...holdings.values()].filter((holding) => holding.userId === userId),
  };
};
export type Holdings = ReturnType<typeof createHoldings>;
