// Simulates portfolio bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { hour, second } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import { requirePair } from '../../core';
import {
  divide,
  formatMoney,
  maxOf,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
} from '../../money';
import { pageOf } from '../../pages';
import { affordableAmount, proceedsPerCoin } from '../../spot/trade';
import {
  aboveMaximumError,
  belowMinimumError,
  investmentOf,
  minOrderSize,
  parseRatio,
  watchProfitStops,
} from '../shares';
import { parseStopEntries, stopTypeOf } from '../stops';
import { checkRule, readRule, watchDeviation } from './rebalanceRules';

const one = money(1);
/** An investment above every minimum, so that only the minimum is calculated. */
const unlimitedInvestment = money(1_000_000_000);

interface Coin {
  base: string;
  /** Undefined for the quote coin. */
  pair?: Pair;
  /** Relative to the weights of the other coins. */
  weight: Money;
  /** The coin's settings in the request. */
  given: JsonObject;
  isDeleted: boolean;
  /** Price and amount when the bot started, or when the coin was added. */
  initPrice: Money;
  initAmount: Money;
  /** Average purchase price including fees. */
  cost: Money;
  /** Average price at which the coin was sold when the bot ended. */
  closePrice?: Money;
}

/** Holds several coins in fixed proportions, and restores these by a rule. */
export const rebalance: Kind = {
  type: 'smart_rebalance',
  terms: (request, pair, core) => {
    const coins = jsonObjectsIn(request.portfolio);
    const coinWeights = coins.map(({ percent }) => parseRatio(percent));
    const weightTotal = coinWeights.reduce((total, weight) => total + weight, 0n);
    if (coins.length < 2 || coinWeights.some((weight) => !weight))
      throw new RejectedRequestError(-3001, 'invalid shares');
    checkRule(readRule(request));
    const minOrder = minOrderSize(core, pair.quote);
    const minima = coins.map(({ base }, i) => {
      if (base === pair.quote) return minOrder;
      const coinPair = requirePair(core, base, pair.quote);
      // Each coin needs at least two units of its smallest amount.
      const steps = multiply(core.priceOf(coinPair), smallestStep(coinPair.amountDecimals)) * 2n;
      // The investment at which this coin's share reaches its minimum.
      return divide(multiply(steps > minOrder ? steps : minOrder, weightTotal), coinWeights[i] ?? one);
    });
    const minimum = maxOf(0n, ...minima);
    const investment = investmentOf(request);
    if (investment < minimum) throw belowMinimumError(minimum);
    return { funds: [[pair.quote, investment]], minInvestment: minimum };
  },
  start: (desk, request) => {
    const { quote } = desk.pair;
    const settings: JsonObject = { ...request };
    let coins: Coin[] = [];
    const records: {
      rebalance_record_id: string;
      type: string;
      create_time: number;
      detail: JsonObject[];
    }[] = [];
    const snapshots: JsonObject[] = [];
    /** Realized profit of rebalancing. */
    let profit = 0n;
    /** When trading started; 0 before. */
    let triggerTime = 0;
    /** Coin whose price started the trading, if any. */
    let triggeredBy = '';
    // Total value and prices after the last rebalancing: rules compare the current ones with them.
    let lastTotalValue = 0n;
    let lastPrices = new Map<Coin, Money>();
    /** Balances at the bot's end by coin, with the quote coin as ''. Undefined while the bot runs. */
    let finalBalances: Map<string, Money> | undefined;

    const priceOf = ({ pair }: Coin) => (pair ? desk.price(pair) : one);
    /** 0 for the quote coin: its balance is what purchases of the other coins leave. */
    const amountOf = ({ base, pair }: Coin) => (pair ? desk.botBalance(base) : 0n);
    const activeCoins = () => coins.filter(({ isDeleted }) => !isDeleted);
    const totalWeight = () => activeCoins().reduce((weightTotal, { weight }) => weightTotal + weight, 0n);

    const createCoin = (given: JsonObject): Coin => {
      const base = String(given.base);
      const pair = base === quote ? undefined : desk.pairOf(base);
      const existingCoin = coins.find((coin) => coin.base === base);
      const defaults = { initPrice: pair ? desk.price(pair) : one, initAmount: 0n, cost: 0n };
      return {
        ...defaults,
        ...existingCoin,
        base,
        pair,
        given,
        weight: parseRatio(given.percent),
        isDeleted: false,
      };
    };

    const sell = (coin: Coin, amount: Money, tag?: string) => {
      const trade = desk.trade('sell', amount, priceOf(coin), { pair: coin.pair, tag });
      const saleProfit = trade.value - trade.fee - multiply(coin.cost, amount);
      // Profit of the final sale doesn't count as profit of rebalancing.
      if (tag !== 'close_position') profit += saleProfit;
      desk.recordProfit(saleProfit);
      return trade;
    };
    const buy = (coin: Coin, amount: Money) => {
      const heldAmount = amountOf(coin);
      const trade = desk.trade('buy', amount, priceOf(coin), { pair: coin.pair });
      coin.cost = divide(multiply(coin.cost, heldAmount) + trade.value + trade.fee, heldAmount + amount);
      return trade;
    };

    /** Sells and buys coins until the proportions are right. Keeps `withdrawal` in the quote coin, to be paid out afterwards. */
    const rebalanceNow = (type: string, withdrawal = 0n) => {
      const [total, weightSum] = [desk.totalValue() - withdrawal, totalWeight()];
      const differences = coins.map((coin) => {
        const share = coin.isDeleted ? 0n : divide(coin.weight, weightSum);
        return { coin, missing: multiply(total, share) - multiply(amountOf(coin), priceOf(coin)) };
      });
      const trades = [];
      for (const { coin, missing } of differences) {
        if (!coin.pair || missing >= 0n) continue;
        const ownedAmount = amountOf(coin);
        // The rest of a removed coin can be too small for an order: see `withdrawRemovedCoins`.
        if (coin.isDeleted && multiply(ownedAmount, priceOf(coin)) < minOrderSize(desk.core, quote)) continue;
        const amount = coin.isDeleted
          ? ownedAmount
          : roundDown(divide(-missing, priceOf(coin)), coin.pair.amountDecimals);
        if (amount > 0n) trades.push(sell(coin, minOf(amount, ownedAmount)));
      }
      for (const { coin, missing } of differences) {
        if (!coin.pair || missing <= 0n) continue;
        const spending = minOf(missing, desk.botBalance(quote) - withdrawal);
        const amount = affordableAmount(coin.pair, spending, priceOf(coin));
        if (amount > 0n) trades.push(buy(coin, amount));
      }
      const id = `${desk.id}-${records.length + 1}`;
      const detail = trades.map(({ pair, side, amount, price }) => ({
        rebalance_record_id: id,
        base: pair.base,
        side,
        amount: formatMoney(amount),
        average: formatMoney(price),
      }));
      if (detail.length) records.push({ rebalance_record_id: id, type, create_time: desk.now(), detail });
      lastTotalValue = desk.totalValue();
      lastPrices = new Map(coins.map((coin) => [coin, priceOf(coin)]));
      return detail.length > 0;
    };
    const takeSnapshot = () => {
      const snapshot_id = `${desk.id}-${snapshots.length + 1}`;
      snapshots.push({
        snapshot_id,
        quote,
        current_quote_amount: formatMoney(desk.botBalance(quote)),
        create_time: desk.now(),
        portfolio: coins.map((coin) => ({
          snapshot_id,
          base: coin.base,
          percent: coin.given.percent,
          price: formatMoney(priceOf(coin)),
          current_base_amount: formatMoney(amountOf(coin)),
          is_deleted: coin.isDeleted,
        })),
      });
    };

    /** Functions that cancel the watched prices and times. */
    let cancelCallbacks: (() => void)[] = [];
    const stopWatching = () => {
      for (const cancel of cancelCallbacks) cancel();
      cancelCallbacks = [];
    };
    /** Gives the coins new weights by their price gains: the first of `percents` to the coin with the highest. */
    const updateWeightsByGain = (percents: Money[]) => {
      const priceChanges = new Map(
        activeCoins().map((coin) => [coin, divide(priceOf(coin), lastPrices.get(coin) || priceOf(coin))]),
      );
      const ranked = activeCoins().toSorted((a, b) =>
        Number((priceChanges.get(b) ?? 0n) - (priceChanges.get(a) ?? 0n)),
      );
      for (const [i, coin] of ranked.entries()) coin.weight = percents[i] || coin.weight;
    };
    /** Restarts the watches for the user's stops and for the rebalancing rule. */
    const watch = () => {
      stopWatching();
      const { stop_profit_percent, stop_loss_percent } = settings;
      cancelCallbacks.push(watchProfitStops(desk, stop_profit_percent, stop_loss_percent));
      const rule = readRule(settings);
      if (!rule) return;
      // "periodic" or "momentum_periodic".
      const isPeriodic = rule.type.endsWith('periodic');
      /** Called at the rule's time, or when the prices have reached its limit. */
      const act = () => {
        // With `isForProfit`, only rebalances once the total value has increased by the limit.
        const isDue =
          !rule.isForProfit || desk.totalValue() >= multiply(lastTotalValue, one + money(rule.limit));
        if (isDue && rule.percents) updateWeightsByGain(rule.percents);
        const hasTraded = isDue && rebalanceNow(rule.type);
        if (hasTraded || isPeriodic) watch();
        // Nothing could be traded: waits for an hour, as the same prices would trigger the rule again immediately.
        else cancelCallbacks.push(desk.at(desk.now() + hour, watch));
        if (hasTraded) desk.changed();
      };
      if (isPeriodic) cancelCallbacks.push(desk.at(desk.now() + rule.interval * second, act));
      else if (rule.type === 'threshold')
        cancelCallbacks.push(watchDeviation(desk, coinParts(), rule.limit, act));
      // "momentum_threshold": once the total value has grown by the limit.
      else
        cancelCallbacks.push(
          desk.whenTotalValue('above', () => multiply(lastTotalValue, one + money(rule.limit)), act),
        );
    };
    /** Amounts and target shares of the coins, without the quote coin. */
    const coinParts = () =>
      activeCoins().flatMap((coin) =>
        coin.pair
          ? [{ pair: coin.pair, held: amountOf(coin), share: divide(coin.weight, totalWeight()) }]
          : [],
      );

    const startTrading = (triggerCoin?: Coin) => {
      stopWatching();
      [triggerTime, triggeredBy] = [desk.now(), triggerCoin?.base ?? ''];
      rebalanceNow('open');
      // The first purchases don't count as rebalancing.
      records.length = 0;
      for (const heldCoin of coins)
        [heldCoin.initPrice, heldCoin.initAmount] = [priceOf(heldCoin), amountOf(heldCoin)];
      takeSnapshot();
      watch();
    };
    coins = jsonObjectsIn(request.portfolio).map(createCoin);
    // If coins have trigger prices, the first one reached starts the whole bot.
    const coinsWithCondition = coins.filter(({ given, pair }) => pair && parseMoney(given.condition));
    for (const coin of coinsWithCondition) {
      const condition = parseMoney(coin.given.condition) ?? 0n;
      const begin = () => {
        startTrading(coin);
        desk.changed();
      };
      const side = condition > priceOf(coin) ? 'above' : 'below';
      cancelCallbacks.push(desk.atPrice(side, condition, begin, coin.pair));
    }
    if (!coinsWithCondition.length) startTrading();

    /** Pays out what is left of removed coins: amounts that are too small to be sold. */
    const withdrawRemovedCoins = () => {
      for (const coin of coins)
        if (coin.isDeleted && amountOf(coin)) desk.transfer('investment', 'out', amountOf(coin), coin.base);
    };
    const minInvestmentOf = (portfolio: JsonObject[]) =>
      rebalance.terms(
        { ...settings, portfolio, investment: formatMoney(unlimitedInvestment) },
        desk.pair,
        desk.core,
      ).minInvestment;
    const withdraw = (amount: Money) => {
      const maxWithdrawal = desk.totalValue() - minInvestmentOf(activeCoins().map(({ given }) => given));
      if (amount <= 0n || amount > maxWithdrawal)
        throw aboveMaximumError(maxWithdrawal > 0n ? maxWithdrawal : 0n);
      if (triggerTime) rebalanceNow('reduce_position', amount);
      const result = desk.transfer('investment', 'out', minOf(amount, desk.botBalance(quote)));
      if (triggerTime) watch();
      return result;
    };
    return {
      record: () => ({
        ...settings,
        portfolio: coins.map((coin) => {
          const amount = formatMoney(finalBalances?.get(coin.base) ?? amountOf(coin));
          return {
            ...coin.given,
            base: coin.base,
            is_deleted: coin.isDeleted,
            init_price: formatMoney(coin.initPrice),
            init_base_amount: formatMoney(coin.initAmount),
            current_base_amount: amount,
            close_base_amount: finalBalances ? amount : '0',
            close_price: finalBalances ? formatMoney(coin.closePrice ?? priceOf(coin)) : '0',
            trigger_time: coin.base === triggeredBy ? triggerTime : 0,
          };
        }),
        condition: coinsWithCondition[0]?.given.condition,
        condition_triggered: triggerTime > 0,
        profit: formatMoney(profit),
        total_invest: formatMoney(desk.invested()),
        // Rest of the investment after the first purchases.
        init_quote_amount: formatMoney(
          coins.reduce(
            (remaining, { initAmount, initPrice }) => remaining - multiply(initAmount, initPrice),
            investmentOf(request),
          ),
        ),
        current_quote_amount: formatMoney(finalBalances?.get('') ?? desk.botBalance(quote)),
        closed_quote_amount: formatMoney(finalBalances?.get('') ?? 0n),
        rebalance_record_count: records.length,
      }),
      close: (options) => {
        finalBalances = new Map([
          // As '', because a portfolio entry with the name of the quote coin has the amount 0.
          ['', desk.botBalance(quote)],
          ...coins.map((coin) => [coin.base, amountOf(coin)] as const),
        ]);
        if (!isSelling(options)) return;
        for (const coin of coins)
          if (coin.pair && amountOf(coin))
            coin.closePrice = proceedsPerCoin(sell(coin, amountOf(coin), 'close_position'));
      },
      lists: {
        rebalance_records: (query) =>
          pageOf(
            records.toReversed().map((record) => ({ ...record, status: 'success' })),
            query,
          ),
        snapshots: () => snapshots,
      },
      actions: {
        rename: ({ user_order_name }) => {
          settings.user_order_name = user_order_name;
          return { user_order_name };
        },
        update_rebalance_param: (rule) => {
          const changed = { ...settings, ...rule };
          checkRule(readRule(changed));
          Object.assign(settings, rule);
          // After a momentum rule, the saved shares apply again.
          if (!readRule(settings)?.percents)
            for (const coin of coins) coin.weight = parseRatio(coin.given.percent);
          if (triggerTime) watch();
          return rule;
        },
        /** Stops are given as a ratio of the investment; negative for a loss. */
        trigger_price: (body) => {
          // `true` rejects changes of the start price, as if the bot had started.
          for (const { type, price, stop_type } of parseStopEntries(body, () => true)) {
            if (stop_type !== 'profit_ratio') throw new RejectedRequestError(-3003, 'a basket has no price');
            settings[stopTypeOf(type) === 'profit_stop' ? 'stop_profit_percent' : 'stop_loss_percent'] =
              price;
          }
          if (triggerTime) watch();
        },
        update_portfolio: ({ portfolio, allocate_out }) => {
          // The app sends `isDeleted`, while records have `is_deleted`.
          const newPortfolio = jsonObjectsIn(portfolio).filter(
            ({ is_deleted, isDeleted }) => !is_deleted && !isDeleted,
          );
          const minInvestment = minInvestmentOf(newPortfolio);
          if (desk.totalValue() < minInvestment)
            throw new RejectedRequestError(-60006, `at least ${formatMoney(minInvestment)}`);
          const newCoins = newPortfolio.map((entry) => {
            // Coins that stay keep their slippage limits, which the request omits.
            const { slippage, close_slippage } = coins.find(({ base }) => base === entry.base)?.given ?? {};
            return createCoin({ slippage, close_slippage, ...entry });
          });
          const removedCoins = coins.filter(({ base }) => !newCoins.some((coin) => coin.base === base));
          coins = [...newCoins, ...removedCoins.map((coin) => ({ ...coin, isDeleted: true }))];
          if (triggerTime) {
            rebalanceNow('modify_portfolio');
            if (allocate_out === true) withdrawRemovedCoins();
            takeSnapshot();
            watch();
          }
          return { portfolio: newPortfolio };
        },
        modify_slippage: ({ portfolio }) => {
          for (const { base, ...slippages } of jsonObjectsIn(portfolio))
            for (const coin of coins) if (coin.base === base) coin.given = { ...coin.given, ...slippages };
        },
        transfer: ({ type, direction, amount }) => {
          if (type === 'allocate_out') return withdrawRemovedCoins();
          const requestedAmount = parseMoney(amount) ?? 0n;
          if (direction !== 'in') return withdraw(requestedAmount);
          if (requestedAmount <= 0n) throw new RejectedRequestError(-30002, 'invalid amount');
          const result = desk.transfer('investment', 'in', requestedAmount);
          if (triggerTime) rebalanceNow('add_position');
          if (triggerTime) watch();
          return result;
        },
      },
    };
  },
};
