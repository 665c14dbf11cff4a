// Simulates how the exchange manages bots, orders and loans.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { isMaintained } from '../../market/maintenance';
import type { Pair } from '../../market/pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../market/wire';
import { convertValue, type ExchangeCore } from '../core';
import { demoCoin, futuresLedgerAccount } from '../futures/position';
import type { Positions } from '../futures/positions';
import { formatMoney, multiply } from '../money';
import type { BotHistory, Holding, Kind, ParentHolding } from './bot';
import { botToWire } from './botRecords';
import { hidesParameters, leaderRelationOf, requestedLeaderOf, requestLike } from './copies';
import { openTradingDesk } from './desk';
import { createLeaderShares } from './leaderShares';
import { type SlowTransfer, transferLater } from './transferLater';

/** Actions that buy or sell immediately, and are rejected while the pair is under maintenance. */
const tradingActions = new Set([
  'adjust_params',
  'reduce',
  'leverage',
  'resume',
  'update_portfolio',
  'open_round',
]);

/** Fields of a request that the record of its bot repeats. */
const nameFields = ['note', 'customize_name', 'copy_type', 'copy_from', 'bot_name'] as const;

/** The pair of a request. For bots with several coins, it is the pair of the first coin. */
const pairOf = (core: ExchangeCore, { base, quote = 'USDT', coins, portfolio = coins }: JsonObject): Pair => {
  const first = jsonObjectsIn(portfolio).find((coin) => coin.base !== quote);
  const pair = core.market.find(`${String(base ?? first?.base)}/${String(quote)}`);
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  return pair;
};

/**
 * Manages everything that holds a user's money for some time: bots, manual orders, loans and dual investments. Some bots consist
 * of parts, which are holdings, too: `whole` is the bot that a part belongs to.
 */
export const createHoldings = (core: ExchangeCore, kinds: readonly Kind[], positions: Positions) => {
  const { events, ledger, stream, priceOf } = core;
  const holdings = new Map<string, Holding>();
  /** Functions that end the running bots, by id. */
  const endFunctions = new Map<
    string,
    (status: Holding['status'], reason?: string, options?: JsonObject) => void
  >();
  /** Functions that restart the price watches that depend on a bot's balances, by id. Called after trades of its parts. */
  const watchRestarters = new Map<string, () => void>();
  /** Delay or failure of the next transfer, set by a test. */
  let nextTransfer: SlowTransfer | undefined;
  const leaderShares = createLeaderShares(core, positions);
  const kindOf = (type: unknown): Kind => {
    const kind = kinds.find((candidate) => candidate.type === type);
    if (!kind) throw new RejectedRequestError(-1, `the sandbox has no bots of the kind ${String(type)}`);
    return kind;
  };

  /** Sends a changed record and the new balances to the user. For a part, also sends the record of its bot. */
  const pushRecord = (holding: Holding | undefined) => {
    if (!holding) return;
    const { id, userId, kind, whole } = holding;
    if (kind.isBot !== false) stream.push(userId, 'hm_order', id, () => botToWire(holding));
    core.tellBalance(userId);
    if (holding.pair.quote === demoCoin) positions.pushAccount(userId);
    if (whole) pushRecord(holdings.get(whole.id));
  };

  /** All copies of a bot, including ended ones. */
  const followersOf = (id: string) =>
    [...holdings.values()].filter(({ following }) => following?.leader?.id === id);
  /** Running copies that repeat each change of the bot's parts. Empty without an id, for bots that aren't part of another. */
  const copiesOf = (id = '') => followersOf(id).filter(({ bot, status }) => bot.follow && status === 'open');

  /**
   * Fills in missing fields of a request. The app can't send the settings of a copied bot if its leader hides them, so they are
   * taken from the leader's bot.
   */
  const complete = (kind: Kind, sentRequest: JsonObject): JsonObject => {
    const leader = requestedLeaderOf(sentRequest, (id) => holdings.get(id));
    // A "copy_bot" has no settings to fill in: its copies take over the bots that it runs.
    const isSecretCopy = leader?.kind === kind && kind.type !== 'copy_bot' && hidesParameters(leader);
    // For a hedge, `requestLike` distributes the investment over both grids. For others, the one in `sentRequest` applies.
    const investment = String(sentRequest.quote_investment ?? '');
    const request = isSecretCopy ? { ...requestLike(leader, investment), ...sentRequest } : sentRequest;
    return kind.complete?.(request) ?? request;
  };

  /** Validates a request and starts the bot. `whole` is the bot that the new one becomes a part of. */
  const create = (userId: string, type: unknown, sentRequest: JsonObject, whole?: ParentHolding): Holding => {
    const kind = kindOf(type);
    const request = complete(kind, sentRequest);
    const following = whole ? undefined : leaderRelationOf(request, (id) => holdings.get(id));
    const pair = pairOf(core, request);
    const { funds: requestedFunds } = kind.terms(request, pair, core);
    // Demo money is in the futures account, except what a trial bonus lends.
    const isDemo = !whole && pair.quote === demoCoin && !request.investment_from;
    /** Account that pays for the bot, and receives what is left at its end. */
    const home = whole?.ledgerAccount ?? (isDemo ? futuresLedgerAccount(userId) : `${userId}/spot`);
    const funds = requestedFunds.map(([coin, amount, minAmount = amount]) => {
      // If the balance covers the minimum but not the requested amount, the bot invests the whole balance.
      const balance = isDemo ? positions.availableOf(userId, coin) : ledger.balance(home, coin);
      if (balance < minAmount)
        throw new RejectedRequestError(-2010, `insufficient balance ${formatMoney(amount)}`);
      return [coin, balance < amount ? balance : amount] as const;
    });

    const [id, createTime] = [core.createId(), events.now()];
    const ledgerAccount = whole ? `${home}/${id}` : `${userId}/holding/${id}`;
    const history: BotHistory = { trades: [], transfers: [], invested: [], earned: [], paidOut: [] };
    for (const [coin, amount] of funds) {
      ledger.move(home, ledgerAccount, coin, amount, 'invest', id);
      const value =
        coin === pair.base ? multiply(priceOf(pair), amount) : convertValue(core, pair.quote, coin, amount);
      history.invested.push({ time: createTime, amount: value });
    }
    const details: ParentHolding = {
      id,
      userId,
      kind,
      pair,
      ledgerAccount,
      request,
      history,
      createTime,
      status: 'open',
      clientId: typeof request.client_order_id === 'string' ? request.client_order_id : undefined,
      closeTime: 0,
      changes: [],
      names: {
        ...Object.fromEntries(nameFields.map((name) => [name, request[name]])),
        ...(whole && { copy_bot_order_id: whole.id }),
      },
      received: 0n,
      following,
      whole,
      parts: [],
    };
    for (const [coin, amount] of funds) leaderShares.addStartFunds(details, coin, amount);
    // `leave` cancels the bot's timers and price watches.
    const { desk, leave, restartWatches } = openTradingDesk(
      core,
      { id, pair, ledgerAccount, home, history, parts: details.parts },
      {
        changed: () => pushRecord(holdings.get(id)),
        // Bots that end without a reason are completed.
        end: (reason, options) => endFunctions.get(id)?.(reason ? 'canceled' : 'closed', reason, options),
        openPart: (partType, partRequest) => create(userId, partType, partRequest, details),
        endPart: (part, options) => endFunctions.get(part.id)?.('canceled', 'user_cancel', options),
        shareOut: (...transferDetails) => leaderShares.shareWithdrawal(details, ...transferDetails),
        leaderPart: (profit) => leaderShares.leaderPartOf(details, profit),
        payLeader: (amount) => leaderShares.payReinvested(details, amount),
        above: whole && { history: whole.history, restartWatches: () => watchRestarters.get(whole.id)?.() },
      },
    );
    watchRestarters.set(id, restartWatches);
    const holding: Holding = Object.assign(details, { bot: kind.start(desk, request) });
    if (whole) {
      whole.parts.push(holding);
      // Trades at the start of this part have restarted the watches of `whole` without its coins.
      watchRestarters.get(whole.id)?.();
    }
    // Ends the bot: closes it, pays its leader, returns the rest of its money, and ends the copies that depend on it.
    endFunctions.set(id, (status, reason, options = {}) => {
      endFunctions.delete(id);
      watchRestarters.delete(id);
      leave();
      holding.bot.close(options, reason);
      holding.finalRecord = holding.bot.record();
      Object.assign(holding, { status, reason, closeTime: events.now() });
      leaderShares.settle(holding);
      // Not the user's loss. Added after the final record, which contains the result of the bot itself.
      if (holding.loan?.coveredLoss)
        holding.history.paidOut.push({ time: events.now(), amount: holding.loan.coveredLoss });
      holding.returned = ledger.coinsOf(ledgerAccount);
      ledger.empty(ledgerAccount, home, 'return', id);
      pushRecord(holding);
      // Copies of the whole bot also end their copy of this part.
      for (const copy of copiesOf(whole?.id)) copy.bot.follow?.('end', options, holding);
      // Copies that repeat the bot's actions end with it. Others continue alone.
      for (const copy of copiesOf(id)) endFunctions.get(copy.id)?.('canceled', 'follow_kol', options);
    });
    holdings.set(id, holding);
    pushRecord(holding);
    for (const copy of copiesOf(whole?.id)) copy.bot.follow?.('start', {}, holding);
    return holding;
  };

  /** Functions that create shared bots: see `shareLater`. */
  const deferredShares: (() => void)[] = [];
  const sharedBy = (id: unknown): Holding | undefined => {
    const holding = holdings.get(String(id));
    return holding?.share && holding;
  };

  const find = (userId: string, id: unknown): Holding => {
    const holding = holdings.get(String(id));
    if (holding?.userId !== userId) throw new RejectedRequestError(-1, 'unknown order');
    return holding;
  };
  /** Actions for all bot types. Ended bots can still be renamed. */
  const commonActions: Record<string, (holding: Holding, body: JsonObject) => unknown> = {
    cancel: ({ id, names }, body) => {
      const end = endFunctions.get(id);
      if (!end) throw new RejectedRequestError(-8, 'the order has ended already');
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
    /** Finds a bot that its owner shares. */
    shared: (id: unknown): Holding => {
      const holding = sharedBy(id);
      if (!holding) throw new RejectedRequestError(40000300, 'this bot is not shared');
      return holding;
    },
    /** Returns undefined if the bot is not shared, while `shared` rejects the request. */
    sharedBy,
    allShared: () => {
      for (const share of deferredShares.splice(0)) share();
      return [...holdings.values()].filter(({ share }) => share);
    },
    /** Defers the creation of shared bots until the list of all shared bots is requested, as users only find them there. */
    shareLater: (share: () => void) => {
      deferredShares.push(share);
    },
    followersOf,
    /** The part of a profit that the user does not receive. */
    leadersPartOf: leaderShares.othersPartOf,
    /** Validates the request for a new bot. Returns its minimum investment and a preview. */
    terms: (type: unknown, sentRequest: JsonObject) => {
      const kind = kindOf(type);
      const request = complete(kind, sentRequest);
      return kind.terms(request, pairOf(core, request), core);
    },
    /** Calculates expected values before the bot is created, even if the user has too little money for it. */
    estimate: (type: unknown, request: JsonObject) => {
      const { estimate } = kindOf(type);
      if (!estimate) throw new RejectedRequestError(-1, `nothing is known of a ${String(type)} beforehand`);
      return estimate(request, pairOf(core, request), core);
    },
    /** Previews an action on a running bot. */
    check: (userId: string, id: unknown, action: string, body: JsonObject): object => {
      const { bot, kind, status } = find(userId, id);
      const preview = bot.checks?.[action];
      if (!preview) throw new RejectedRequestError(-1, `${kind.type} can't tell about ${action}`);
      if (status !== 'open') throw new RejectedRequestError(-2011, 'order is not running');
      return preview(body);
    },
    /** Maximum that each part of the bot can hold for a given investment. */
    maxPerPart: (type: unknown, request: JsonObject) =>
      kindOf(type).maxPerPart?.(request, pairOf(core, request), core) ?? 0n,
    act: (userId: string, id: unknown, action: string, body: unknown): object => {
      const holding = find(userId, id);
      const { bot, kind, status, whole } = holding;
      // Parts of a copied portfolio only change with those of its leader.
      if (whole?.following) throw new RejectedRequestError(-1, 'this bot does what its leader does');
      const botAction = bot.actions?.[action];
      const commonAction = commonActions[action];
      if (!botAction && !commonAction) throw new RejectedRequestError(-1, `${kind.type} can't ${action}`);
      if (botAction && status !== 'open') throw new RejectedRequestError(-2011, 'order is not running');
      const { base, quote, symbol } = holding.pair;
      if (tradingActions.has(action) && isMaintained(symbol))
        throw new RejectedRequestError(-50004, 'the pair is under maintenance', { base, quote });
      const params = isJsonObject(body) ? body : {};
      const run = () => {
        const result = botAction ? botAction(params) : commonAction?.(holding, params);
        if (botAction) {
          holding.changes.push({ time: events.now(), action, body: params });
          for (const copy of copiesOf(whole?.id)) {
            copy.bot.follow?.(action, params, holding);
            pushRecord(copy);
          }
        }
        pushRecord(holding);
        return isJsonObject(result) ? result : {};
      };
      const slowTransfer = action === 'transfer' ? nextTransfer : undefined;
      if (!slowTransfer) return run();
      nextTransfer = undefined;
      return transferLater(core, slowTransfer, holding, params, run);
    },
    /** For tests: the next transfer into or out of a bot is delayed, or fails. */
    slowNextTransfer: (transfer: SlowTransfer) => {
      nextTransfer = transfer;
    },
    /** The user's bots, without those that are parts of other bots. */
    of: (userId: string) =>
      [...holdings.values()].filter((holding) => holding.userId === userId && !holding.whole),
  };
};
export type Holdings = ReturnType<typeof createHoldings>;
