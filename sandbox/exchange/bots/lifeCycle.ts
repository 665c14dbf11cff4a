// Starts and ends simulated bots, orders and loans.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import { type JsonObject, jsonObjectsIn } from '../../market/wire';
import { convertValue, type ExchangeCore } from '../core';
import { demoCoin, futuresLedgerAccount } from '../futures/position';
import type { Positions } from '../futures/positions';
import type { LedgerAccount } from '../ledger';
import { formatMoney, type Money, multiply } from '../money';
import type { Holding, Kind, ParentHolding, Terms } from './bot';
import { botToWire } from './botRecords';
import { requestLike } from './copiedSettings';
import { leaderRelationOf, requestedLeaderOf } from './copies';
import { openTradingDesk } from './desk';
import { hidesSettingsFromOthers } from './hiddenSettings';
import type { BotHistory } from './history';
import type { createLeaderShares } from './leaderShares';

/** Fields of a request that the record of its bot repeats. */
const nameFields = ['note', 'customize_name', 'copy_type', 'copy_from', 'bot_name'] as const;

/** The pair of a request. For bots with several coins, it is the pair of the first coin. */
export const pairOf = (
  core: ExchangeCore,
  { base, quote = 'USDT', coins, portfolio = coins }: JsonObject,
): Pair => {
  const first = jsonObjectsIn(portfolio).find((coin) => coin.base !== quote);
  const pair = core.market.find(`${String(base ?? first?.base)}/${String(quote)}`);
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  return pair;
};

/** If a balance covers the minimum but not the requested amount, the bot invests the whole balance. */
const affordableFunds = (requestedFunds: Terms['funds'], balanceOf: (coin: string) => Money) =>
  requestedFunds.map(([coin, amount, minAmount = amount]) => {
    const balance = balanceOf(coin);
    if (balance < minAmount)
      throw new RejectedRequestError(-2010, `insufficient balance ${formatMoney(amount)}`);
    return [coin, balance < amount ? balance : amount] as const;
  });

/** What a bot needs from its start to its end. */
interface Run {
  /** Undefined while the bot starts. */
  holding?: Holding;
  /** Account that has paid for the bot, and receives what is left at its end. */
  home: LedgerAccount;
  /** Restarts the price watches that depend on the bot's balances. */
  restartWatches: () => void;
  /** Cancels the bot's timers and price watches. */
  cancelWatches: () => void;
}

/**
 * Starts and ends all holdings. Some bots start others as their parts. Some copies start the same parts as their leader's bot, and
 * end with it.
 */
export const createLifeCycle = (
  core: ExchangeCore,
  kinds: readonly Kind[],
  positions: Positions,
  leaderShares: ReturnType<typeof createLeaderShares>,
) => {
  const { events, ledger, stream, priceOf } = core;
  /** Includes ended ones. */
  const holdings = new Map<string, Holding>();
  const runs = new Map<string, Run>();

  const kindOf = (type: unknown): Kind => {
    const kind = kinds.find((candidate) => candidate.type === type);
    if (!kind) throw new RejectedRequestError(-1, `the sandbox has no bots of the kind ${String(type)}`);
    return kind;
  };

  /** Sends a changed record and the new balances to the user. For a part, also sends the record of its bot. */
  const pushRecord = (holding: Holding | undefined) => {
    if (!holding) return;
    const { id, userId, kind, parent } = holding;
    if (kind.isBot !== false) stream.push(userId, 'hm_order', id, () => botToWire(holding));
    core.tellBalance(userId);
    if (holding.pair.quote === demoCoin) positions.pushAccount(userId);
    if (parent) pushRecord(holdings.get(parent.id));
  };

  /** All copies of a bot, including ended ones. */
  const followersOf = (id: string) =>
    [...holdings.values()].filter(({ following }) => following?.leader?.id === id);
  /** Running copies that repeat each change of the bot's parts. */
  const repeatingCopiesOf = (bot: ParentHolding | undefined) =>
    bot ? followersOf(bot.id).filter((copy) => copy.bot.follow && copy.status === 'open') : [];

  /**
   * Fills in missing fields of a request. The app can't send the settings of a copied bot if its leader hides them, so they are
   * taken from the leader's bot.
   */
  const complete = (kind: Kind, sentRequest: JsonObject): JsonObject => {
    const leader = requestedLeaderOf(sentRequest, (id) => holdings.get(id));
    // A "copy_bot" has no settings to fill in: its copies take over the bots that it runs.
    const isSecretCopy = leader?.kind === kind && kind.type !== 'copy_bot' && hidesSettingsFromOthers(leader);
    // For a hedge, `requestLike` distributes the investment over both grids. For others, the one in `sentRequest` applies.
    const investment = String(sentRequest.quote_investment ?? '');
    const request = isSecretCopy ? { ...requestLike(leader, investment), ...sentRequest } : sentRequest;
    return kind.complete?.(request) ?? request;
  };

  /** Closes a running bot, pays its leader, returns the rest of its money, and ends the copies that depend on it. */
  const end = (id: string, status: Holding['status'], reason?: string, options: JsonObject = {}) => {
    const run = runs.get(id);
    if (!run?.holding) return;
    const { holding, home, cancelWatches } = run;
    runs.delete(id);
    cancelWatches();
    holding.bot.close(options, reason);
    holding.finalRecord = holding.bot.record();
    Object.assign(holding, { status, reason, closeTime: events.now() });
    leaderShares.settle(holding);
    // Not the user's loss. Added after the final record, which contains the result of the bot itself.
    if (holding.loan?.coveredLoss)
      holding.history.paidOut.push({ time: events.now(), amount: holding.loan.coveredLoss });
    holding.returned = ledger.coinsOf(holding.ledgerAccount);
    ledger.empty(holding.ledgerAccount, home, 'return', id);
    pushRecord(holding);
    // Copies of the parent also end their copy of this part.
    for (const copy of repeatingCopiesOf(holding.parent)) copy.bot.follow?.('end', options, holding);
    // Copies that repeat the bot's actions end with it. Others continue alone.
    for (const copy of repeatingCopiesOf(holding)) end(copy.id, 'canceled', 'follow_kol', options);
  };

  /** Validates a request and starts the bot. With a `parent`, the new bot becomes a part of it. */
  const start = (userId: string, type: unknown, sentRequest: JsonObject, parent?: ParentHolding): Holding => {
    const kind = kindOf(type);
    const request = complete(kind, sentRequest);
    const following = parent ? undefined : leaderRelationOf(request, (id) => holdings.get(id));
    const pair = pairOf(core, request);
    const { funds: requestedFunds } = kind.terms(request, pair, core);
    // Demo money is in the futures account, except what a trial bonus lends.
    const isDemo = !parent && pair.quote === demoCoin && !request.investment_from;
    const home = parent?.ledgerAccount ?? (isDemo ? futuresLedgerAccount(userId) : `${userId}/spot`);
    const funds = affordableFunds(requestedFunds, (coin) =>
      isDemo ? positions.availableOf(userId, coin) : ledger.balance(home, coin),
    );

    const [id, createTime] = [core.createId(), events.now()];
    const ledgerAccount = parent ? `${home}/${id}` : `${userId}/holding/${id}`;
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
        ...(parent && { copy_bot_order_id: parent.id }),
      },
      received: 0n,
      following,
      parent,
      parts: [],
    };
    for (const [coin, amount] of funds) leaderShares.addStartFunds(details, coin, amount);

    const { desk, restartWatches, cancelWatches } = openTradingDesk(
      core,
      { id, pair, ledgerAccount, home, history, parts: details.parts },
      {
        changed: () => pushRecord(holdings.get(id)),
        // Bots that end without a reason are completed.
        end: (reason, options) => end(id, reason ? 'canceled' : 'closed', reason, options),
        openPart: (partType, partRequest) => start(userId, partType, partRequest, details),
        endPart: (part, options) => end(part.id, 'canceled', 'user_cancel', options),
        countDeposit: (transferType, amount, coin) =>
          leaderShares.shareWithdrawal(details, transferType, -amount, coin),
        payOthers: (transferType, amount, coin) =>
          leaderShares.shareWithdrawal(details, transferType, amount, coin),
        leaderShareOf: (profit) => leaderShares.leaderPartOf(details, profit),
        payLeader: (amount) => leaderShares.payReinvested(details, amount),
        parent: parent && {
          history: parent.history,
          restartWatches: () => runs.get(parent.id)?.restartWatches(),
        },
      },
    );
    const run: Run = { home, restartWatches, cancelWatches };
    runs.set(id, run);
    const holding: Holding = Object.assign(details, { bot: kind.start(desk, request) });
    if (parent) {
      parent.parts.push(holding);
      // Trades at the start of this part have restarted the parent's watches without its coins.
      runs.get(parent.id)?.restartWatches();
    }
    run.holding = holding;
    holdings.set(id, holding);
    pushRecord(holding);
    for (const copy of repeatingCopiesOf(parent)) copy.bot.follow?.('start', {}, holding);
    return holding;
  };

  return {
    holdings,
    kindOf,
    complete,
    start,
    end,
    canEnd: (id: string) => runs.has(id),
    pushRecord,
    followersOf,
    repeatingCopiesOf,
  };
};
