// Simulates bots that run several strategies.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Holding, investedIn, isRunning, type Kind, type ParentDesk } from '../../bots/bot';
import { requestLike } from '../../bots/copiedSettings';
import type { ExchangeCore } from '../../core';
import { divide, formatMoney, maxOf, type Money, parseMoney, sumOf } from '../../money';
import { pageOf } from '../../pages';
import { belowMinimumError, watchProfitStops } from '../shares';
import { parseStopEntries, stopTypeOf } from '../stops';
import { createCopiedStrategies, ratioOf } from './copiedStrategies';
import { transferFunds } from './strategyFunds';
import { strategyGroupOf } from './strategyGroup';

/** The smallest investment with which a strategy can be copied. */
const minInvestmentOf = (strategy: Holding, core: ExchangeCore): Money => {
  // Many types reject an investment of 0. The error then contains the minimum.
  try {
    return strategy.kind.terms(requestLike(strategy, '0'), strategy.pair, core).minInvestment;
  } catch (error) {
    const minimum = error instanceof RejectedRequestError ? parseMoney(error.data.min_investment) : undefined;
    if (minimum === undefined) throw error;
    return minimum;
  }
};

/** Watches the stops that the copy's own user has set, as profit amounts. The loss stop is negative. */
const createOwnStops = (desk: ParentDesk, { profit_stop_amount = '', loss_stop_amount = '' }: JsonObject) => {
  const amounts: JsonObject = { profit_stop_amount, loss_stop_amount };
  let cancelStops: (() => void) | undefined;
  /** Call this after each change of the investment, as the stops are watched as ratios of it. */
  const restart = () => {
    cancelStops?.();
    const ratioTo = (amount: unknown) => formatMoney(divide(parseMoney(amount) ?? 0n, desk.invested()));
    cancelStops = watchProfitStops(
      desk,
      ratioTo(amounts.profit_stop_amount),
      ratioTo(amounts.loss_stop_amount),
    );
  };
  restart();
  return {
    amounts,
    restart,
    change: (body: JsonObject) => {
      // `true`: the bot has no start price that could still be changed.
      for (const { type, value = '' } of parseStopEntries(body, () => true)) {
        const stop = stopTypeOf(type);
        if (stop) amounts[`${stop}_amount`] = value;
      }
      restart();
    },
  };
};

/**
 * Runs several bots as strategies of one bot: these are its `parts`. It is either the bot of a leader, who opens the strategies,
 * or a copy, which runs the leader's strategies with its own investment.
 */
export const copyBot = (supportedKinds: readonly Kind[], leaderOf: (id: unknown) => Holding): Kind => {
  /** `fixedInvestment`: amount for each strategy. Undefined if they get the same ratios as in the leader's bot instead. */
  const parseRequest = ({ copy_from, quote_investment, follow_type, once_amount }: JsonObject) => {
    const leader = copy_from === undefined ? undefined : leaderOf(copy_from);
    if (leader && (!isRunning(leader) || leader.kind.type !== 'copy_bot'))
      throw new RejectedRequestError(-1, 'this bot can not be followed');
    return {
      leader,
      investment: parseMoney(quote_investment) ?? 0n,
      fixedInvestment: follow_type === 'FIX_AMOUNT' ? (parseMoney(once_amount) ?? 0n) : undefined,
    };
  };
  return {
    type: 'copy_bot',
    complete: (request) => {
      // A leader's bot doesn't trade itself, but each bot needs a pair.
      if (request.copy_from === undefined) return { base: 'BTC', quote: 'USDT', ...request };
      const { base, quote } = leaderOf(request.copy_from).pair;
      return { ...request, base, quote, copy_type: 'copy_trade' };
    },
    terms: (botRequest, pair, core) => {
      const { leader, investment, fixedInvestment } = parseRequest(botRequest);
      const minima = (leader?.parts.filter(isRunning) ?? []).map((strategy) => {
        const minInvestment = minInvestmentOf(strategy, core);
        // Without a fixed amount, the strategy only gets its ratio of the investment.
        return fixedInvestment === undefined ? divide(minInvestment, ratioOf(strategy)) : minInvestment;
      });
      const minimum = maxOf(0n, ...minima);
      if ((fixedInvestment ?? investment) < minimum) throw belowMinimumError(minimum);
      if (fixedInvestment !== undefined && investment < fixedInvestment)
        throw belowMinimumError(fixedInvestment);
      return { funds: [[pair.quote, investment]], minInvestment: minimum };
    },
    start: (desk, botRequest) => {
      const { leader, fixedInvestment } = parseRequest(botRequest);
      const hasFixedAmounts = fixedInvestment !== undefined;
      const createTime = desk.now();
      let endTime: number | undefined;
      const runningStrategies = () => desk.parts.filter(isRunning);

      /** Opens a strategy of a leader's bot. */
      const openStrategy = ({ hm_order_type, ...request }: JsonObject) => {
        if (!supportedKinds.some(({ type }) => type === hm_order_type))
          throw new RejectedRequestError(-1, `nobody can follow a ${String(hm_order_type)}`);
        const { id } = desk.openPart(hm_order_type, request);
        return { hm_order_id: id };
      };
      const copiedStrategies = createCopiedStrategies(desk, fixedInvestment);
      // Users can select some of the leader's strategies.
      const { sub_order_ids: selectedIds } = botRequest;
      for (const strategy of leader?.parts.filter(isRunning) ?? [])
        if (!Array.isArray(selectedIds) || selectedIds.includes(strategy.id)) copiedStrategies.open(strategy);
      for (const strategy of jsonObjectsIn(botRequest.strategies)) openStrategy(strategy);

      const ownStops = createOwnStops(desk, botRequest);

      return {
        record: () => ({
          ...ownStops.amounts,
          group_info: strategyGroupOf(desk, createTime, endTime),
          ...(leader && {
            follow_type: hasFixedAmounts ? 'FIX_AMOUNT' : 'FIX_RATIO',
            // The leader's strategies that this copy follows, by the leader's ids.
            sub_order_ids: copiedStrategies.followedIds(),
          }),
          running_order_quote_investment: formatMoney(sumOf(runningStrategies(), investedIn)),
          usable_quote_amount: formatMoney(desk.botBalance(desk.pair.quote)),
        }),
        close: (options) => {
          for (const strategy of runningStrategies()) desk.endPart(strategy, options);
          endTime = desk.now();
        },
        orders: () => runningStrategies().flatMap(({ bot }) => bot.orders?.() ?? []),
        lists: { operation_list: (query) => pageOf(copiedStrategies.operations.toReversed(), query) },
        actions: {
          transfer: (body) => {
            const result = transferFunds(desk, body, { hasFixedAmounts });
            ownStops.restart();
            return result;
          },
          trigger_price: ownStops.change,
          /** Starts further running strategies of the leader. */
          sync_strategies: ({ sub_order_ids: ids }) => {
            const newStrategies = (leader?.parts.filter(isRunning) ?? []).filter(
              (strategy) =>
                Array.isArray(ids) && ids.includes(strategy.id) && !copiedStrategies.isCopied(strategy),
            );
            if (!newStrategies.length) throw new RejectedRequestError(-1, 'no such strategy');
            newStrategies.forEach(copiedStrategies.open);
          },
          // Only leaders open strategies. Copies open the same ones automatically.
          ...(!leader && { open_strategy: openStrategy }),
        },
        follow: copiedStrategies.follow,
      };
    },
  };
};
