// Simulates how the exchange manages bots, orders and loans.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { isMaintained } from '../../market/maintenance';
import { isJsonObject, type JsonObject } from '../../market/wire';
import type { ExchangeCore } from '../core';
import type { Positions } from '../futures/positions';
import type { Holding, Kind } from './bot';
import { botToWire } from './botRecords';
import { createLeaderShares } from './leaderShares';
import { createLifeCycle, pairOf } from './lifeCycle';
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

/**
 * Manages everything that holds a user's money for some time: bots, manual orders, loans and dual investments. Some bots consist
 * of parts, which are holdings, too.
 */
export const createHoldings = (core: ExchangeCore, kinds: readonly Kind[], positions: Positions) => {
  const { events } = core;
  const leaderShares = createLeaderShares(core, positions);
  const lifeCycle = createLifeCycle(core, kinds, positions, leaderShares);
  const { holdings, kindOf, complete, pushRecord, followersOf } = lifeCycle;
  /** Delay or failure of the next transfer, set by a test. */
  let nextTransfer: SlowTransfer | undefined;

  /** Functions that create shared bots: see `publishLater`. */
  const deferredPublications: (() => void)[] = [];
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
      if (!lifeCycle.canEnd(id)) throw new RejectedRequestError(-8, 'the order has ended already');
      Object.assign(names, { close_note: body.close_note });
      lifeCycle.end(id, 'canceled', 'user_cancel', body);
    },
    note: ({ names }, { note }) => Object.assign(names, { note }),
    customize_name: ({ names }, { customize_name }) => Object.assign(names, { customize_name }),
  };

  return {
    create: (userId: string, type: unknown, request: JsonObject) => lifeCycle.start(userId, type, request),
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
      for (const publish of deferredPublications.splice(0)) publish();
      return [...holdings.values()].filter(({ share }) => share);
    },
    /** Defers the creation of shared bots until the list of all shared bots is requested, as users only find them there. */
    publishLater: (publish: () => void) => {
      deferredPublications.push(publish);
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
      const { bot, kind, status, parent } = holding;
      // Parts of a copied portfolio only change with those of its leader.
      if (parent?.following) throw new RejectedRequestError(-1, 'this bot does what its leader does');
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
          for (const copy of lifeCycle.repeatingCopiesOf(parent)) {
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
      [...holdings.values()].filter((holding) => holding.userId === userId && !holding.parent),
  };
};
export type Holdings = ReturnType<typeof createHoldings>;
