// Simulates bots that run several strategies.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Holding, investedIn, isRunning, type Kind, type TradingDesk } from '../../bots/bot';
import { copiedStopOf, hasHiddenSettings, requestLike, withoutParameters } from '../../bots/copies';
import type { ExchangeCore } from '../../core';
import {
  divide,
  formatMoney,
  maxOf,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  sumOf,
} from '../../money';
import { pageOf } from '../../pages';
import { aboveMaximumError, belowMinimumError, watchProfitStops } from '../shares';
import { parseStopEntries, stopTypeOf } from '../stops';

/**
 * Actions on a leader's strategy that its copies repeat: keys of the `actions` of any bot type. `adjust_params` can also add an
 * investment, which `follow` leaves out.
 */
const copiedActions: ReadonlySet<string> = new Set([
  'adjust_params',
  'trigger_price',
  'pause',
  'resume',
  'moving_grid_option',
  'profit_auto_reinvest',
  'close_sell_model',
  'update_portfolio',
  'update_rebalance_param',
  'update_stop_percentage',
  'stop_scaling_price',
]);

const one = money(1);
/** Added to withdrawals for which coins are sold, so that the requested amount remains after the fee. */
const sellingFeeMargin = money('0.002');

/** The share of the leader's investment that a strategy has. 0 for a bot that isn't part of another one. */
export const ratioOf = (strategy: Holding): Money =>
  strategy.whole
    ? divide(
        investedIn(strategy),
        sumOf(strategy.whole.history.invested, ({ amount }) => amount),
      )
    : 0n;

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

/** Record of a strategy in the bot's group: its investment, and the coins that it holds or has returned. */
const strategyToWire = ({ ledger, priceOf }: ExchangeCore, strategy: Holding, endTime?: number) => {
  const { id, ledgerAccount, pair, createTime, returned } = strategy;
  return {
    // Once the whole bot has ended, `endTime` is set.
    ...(endTime && { stop_run_price: formatMoney(priceOf(pair, endTime)) }),
    hm_order_id: id,
    quote: pair.quote,
    start_time: createTime,
    order_status: isRunning(strategy) ? 'open' : 'closed',
    quote_type_investment: formatMoney(investedIn(strategy)),
    current_portfolio_list: (returned ?? ledger.coinsOf(ledgerAccount)).map(([base, amount]) => ({
      base,
      amount: formatMoney(amount),
    })),
    position_list: [],
  };
};

/** The request that changes a strategy's stops, for its copies. `body` is a list of stops, contains one, or is a single stop. */
const copiedStops = (strategy: Holding, body: JsonObject): JsonObject => {
  const { list = body } = body;
  const stops = jsonObjectsIn(Array.isArray(list) ? list : [list]).map((entry) => {
    const name = entry.price === undefined ? 'value' : 'price';
    const [level, stop_type] = copiedStopOf(strategy, entry[name], entry.stop_type);
    return { ...entry, [name]: level, stop_type };
  });
  return { list: stops };
};

const groupOf = ({ id, core, pair, parts, invested }: TradingDesk, createTime: number, endTime?: number) => {
  const strategies = parts.map((part) => strategyToWire(core, part, endTime));
  return {
    group_id: id,
    quote_type: pair.quote,
    state: endTime ? 'closed' : 'running',
    create_time: createTime,
    order_nums: parts.length,
    quote_type_investment: formatMoney(invested()),
    group_sub_types: [...new Set(parts.map(({ kind }) => kind.type))],
    group_sub_order_types: parts.map(({ id: hm_order_id, kind }) => ({
      hm_order_id,
      hm_order_type: kind.type,
    })),
    sub_order_list: strategies,
    current_portfolio_list: strategies.flatMap((strategy) => strategy.current_portfolio_list),
    position_list: [],
  };
};

/** Runs several bots as strategies of one bot: these are its `parts`. Copies of it run the same strategies with their own investment. */
export const copyBot = (supportedKinds: readonly Kind[], leaderOf: (id: unknown) => Holding): Kind => {
  /** `amountPerStrategy`: fixed investment in each strategy. 0 if they get the same shares as in the leader's bot instead. */
  const parseRequest = ({ copy_from, quote_investment, follow_type, once_amount }: JsonObject) => {
    const investment = parseMoney(quote_investment) ?? 0n;
    const isFixed = follow_type === 'FIX_AMOUNT';
    const leader = copy_from === undefined ? undefined : leaderOf(copy_from);
    if (leader && (!isRunning(leader) || leader.kind.type !== 'copy_bot'))
      throw new RejectedRequestError(-1, 'this bot can not be followed');
    return { leader, investment, isFixed, amountPerStrategy: isFixed ? (parseMoney(once_amount) ?? 0n) : 0n };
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
      const { leader, investment, amountPerStrategy, isFixed } = parseRequest(botRequest);
      const minima = (leader?.parts.filter(isRunning) ?? []).map((strategy) => {
        const minInvestment = minInvestmentOf(strategy, core);
        // Without a fixed amount, the strategy only gets its ratio of the investment.
        return isFixed ? minInvestment : divide(minInvestment, ratioOf(strategy));
      });
      const minimum = maxOf(0n, ...minima);
      if ((isFixed ? amountPerStrategy : investment) < minimum) throw belowMinimumError(minimum);
      if (investment < amountPerStrategy) throw belowMinimumError(amountPerStrategy);
      return { funds: [[pair.quote, investment]], minInvestment: minimum };
    },
    start: (desk, botRequest) => {
      const { leader, isFixed, amountPerStrategy } = parseRequest(botRequest);
      const { quote } = desk.pair;
      const createTime = desk.now();
      const running = () => desk.parts.filter(isRunning);
      /** The copy's strategies by the id of the leader's strategy. */
      const copies = new Map<string, Holding>();
      const copyStrategy = (strategy: Holding) => {
        const investment = isFixed ? amountPerStrategy : multiply(desk.invested(), ratioOf(strategy));
        const request = requestLike(strategy, formatMoney(minOf(investment, desk.botBalance(quote))));
        copies.set(strategy.id, desk.openPart(strategy.kind.type, request));
      };
      const openStrategy = ({ hm_order_type, ...request }: JsonObject) => {
        if (!supportedKinds.some(({ type }) => type === hm_order_type))
          throw new RejectedRequestError(-1, `nobody can follow a ${String(hm_order_type)}`);
        const { id } = desk.openPart(hm_order_type, request);
        return { hm_order_id: id };
      };
      // Copies run the leader's strategies, or those of them that the user has selected. A leader's own bot runs `strategies`.
      const { sub_order_ids: selectedIds } = botRequest;
      for (const strategy of leader?.parts.filter(isRunning) ?? [])
        if (!Array.isArray(selectedIds) || selectedIds.includes(strategy.id)) copyStrategy(strategy);
      for (const strategy of jsonObjectsIn(botRequest.strategies)) openStrategy(strategy);

      /** The leader's changes that this copy has tried to repeat, with their result. */
      const operations: object[] = [];
      /** Stops of the copy's own user, as profit amounts. The loss stop is negative. */
      const { profit_stop_amount = '', loss_stop_amount = '' } = botRequest;
      const stopAmounts: JsonObject = { profit_stop_amount, loss_stop_amount };
      let cancelStops: (() => void) | undefined;
      const watchStops = () => {
        cancelStops?.();
        const shareOfInvested = (amount: unknown) => divide(parseMoney(amount) ?? 0n, desk.invested());
        cancelStops = watchProfitStops(
          desk,
          formatMoney(shareOfInvested(stopAmounts.profit_stop_amount)),
          formatMoney(shareOfInvested(stopAmounts.loss_stop_amount)),
        );
      };
      watchStops();

      /** Distributes an amount over the strategies by their investment. Strategies that reject their part are skipped. */
      const distribute = (direction: 'in' | 'out', amount: Money) => {
        const parts = running();
        const totalInvested = sumOf(parts, investedIn);
        let remaining = amount;
        for (const [i, part] of parts.entries()) {
          const partAmount =
            i === parts.length - 1 ? remaining : divide(multiply(amount, investedIn(part)), totalInvested);
          remaining -= partAmount;
          try {
            part.bot.actions?.transfer?.({ type: 'investment', direction, amount: formatMoney(partAmount) });
          } catch (error) {
            if (!(error instanceof RejectedRequestError)) throw error;
          }
        }
      };
      const transfer = ({ type, direction, amount: text }: JsonObject) => {
        // Other bots call this type "investment". Profit can't be withdrawn before the end, when the leader gets a share of it.
        if (type !== 'invest') throw new RejectedRequestError(-1, `a copy bot takes no ${String(type)}`);
        const amount = parseMoney(text) ?? 0n;
        const isIn = direction === 'in';
        const missingAmount = amount - desk.botBalance(quote);
        // A withdrawal first uses money that is in no strategy, and takes the missing amount out of the strategies. Those with a fixed
        // amount keep it.
        if (!isIn && !isFixed && missingAmount > 0n)
          distribute('out', divide(missingAmount, one - sellingFeeMargin));
        const maxAmount = isIn ? desk.userAvailable(quote) : desk.botBalance(quote);
        if (amount <= 0n || amount > maxAmount) throw aboveMaximumError(maxAmount);
        const result = desk.transfer('investment', isIn ? 'in' : 'out', amount);
        if (isIn && !isFixed) distribute('in', amount);
        watchStops();
        return result;
      };

      let endTime: number | undefined;
      return {
        record: () => ({
          ...stopAmounts,
          group_info: groupOf(desk, createTime, endTime),
          ...(leader && {
            follow_type: isFixed ? 'FIX_AMOUNT' : 'FIX_RATIO',
            // The leader's strategies that this copy follows, by the leader's ids.
            sub_order_ids: [...copies].flatMap(([id, copy]) => (isRunning(copy) ? [id] : [])),
          }),
          running_order_quote_investment: formatMoney(sumOf(running(), investedIn)),
          usable_quote_amount: formatMoney(desk.botBalance(quote)),
        }),
        close: (options) => {
          for (const part of running()) desk.endPart(part, options);
          endTime = desk.now();
        },
        orders: () => running().flatMap(({ bot }) => bot.orders?.() ?? []),
        lists: { operation_list: (query) => pageOf(operations.toReversed(), query) },
        actions: {
          transfer,
          trigger_price: (body) => {
            // `true`: the bot has no start price that could still be changed.
            for (const { type, value = '' } of parseStopEntries(body, () => true)) {
              const stop = stopTypeOf(type);
              if (stop) stopAmounts[`${stop}_amount`] = value;
            }
            watchStops();
          },
          /** Starts further running strategies of the leader. */
          sync_strategies: ({ sub_order_ids: ids }) => {
            const newStrategies = (leader?.parts.filter(isRunning) ?? []).filter(
              ({ id }) => Array.isArray(ids) && ids.includes(id) && !copies.has(id),
            );
            if (!newStrategies.length) throw new RejectedRequestError(-1, 'no such strategy');
            newStrategies.forEach(copyStrategy);
          },
          // Only leaders open strategies. Copies open the same ones automatically.
          ...(!leader && { open_strategy: openStrategy }),
        },
        // Called after each action on one of the leader's strategies.
        follow: (action, body, strategy) => {
          const copy = copies.get(strategy.id);
          const isOpen = copy !== undefined && isRunning(copy);
          const { quote_invest: _invested, ...ownSettings } = body;
          // For stops, `body` can be a list, which `ownSettings` would have turned into an object.
          const settings = action === 'trigger_price' ? copiedStops(strategy, body) : ownSettings;
          const recordOperation = (status: string) =>
            operations.push({
              action,
              status,
              create_time: desk.now(),
              params: copy && hasHiddenSettings(copy) ? withoutParameters(settings) : settings,
            });
          try {
            if (action === 'start') copyStrategy(strategy);
            else if (action === 'end' && isOpen) desk.endPart(copy, body);
            else if (copiedActions.has(action) && isOpen) copy.bot.actions?.[action]?.(settings);
            else return;
            recordOperation('success');
          } catch (error) {
            // A change can be invalid for the copy's smaller investment. Its settings then stay as they are.
            if (!(error instanceof RejectedRequestError)) throw error;
            recordOperation('error');
          }
        },
      };
    },
  };
};
