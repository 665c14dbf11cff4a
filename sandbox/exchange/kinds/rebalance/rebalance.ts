// Simulates portfolio bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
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
  smallestStep,
  sumOf,
  zeroIfNegative,
} from '../../money';
import { aboveMaximumError, belowMinimumError, investmentOf, minOrderSize, parseRatio } from '../shares';
import { parseStopEntries, stopTypeOf } from '../stops';
import { createPortfolio } from './portfolio';
import { createPortfolioWatches } from './portfolioWatches';
import { createRebalanceHistory } from './rebalanceHistory';
import { checkRule, readRule } from './rebalanceRules';

/**
 * Fallback divisor for the index access in `terms`. Every coin has a weight there, so it isn't
 * reached.
 */
const one = money(1);
/** An investment above every minimum, so that only the minimum is calculated. */
const unlimitedInvestment = money(1_000_000_000);

/** Holds several coins in fixed proportions, and restores these by a rule. */
export const rebalance: Kind = {
  type: 'smart_rebalance',
  // Works out the smallest investment with which every listed coin can be traded, and rejects
  // requests below it. `minInvestmentOf` calls this again for running bots, so it must not depend
  // on anything but its arguments.
  terms: (request, pair, core) => {
    const coins = jsonObjectsIn(request.portfolio);
    const coinWeights = coins.map(({ percent }) => parseRatio(percent));
    // The weights needn't add up to 1, as each is divided by this total: 0.3 and 0.3 are half
    // each.
    const weightTotal = coinWeights.reduce((total, weight) => total + weight, 0n);
    // `parseRatio` turns a missing share into 0, so this also rejects coins without one. It must
    // come before the division by the weights below.
    if (coins.length < 2 || coinWeights.some((weight) => !weight))
      throw new RejectedRequestError(-3001, 'invalid shares');
    checkRule(readRule(request));
    const minOrder = minOrderSize(core, pair.quote);
    // Example with a minimum order of 1 and weights of 0.2 and 0.8: the first coin needs 1 × 1 /
    // 0.2 = 5, the second 1.25. The larger result applies to the whole bot.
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
    // A copy that the actions below change in place. The watches hold this same object and read it
    // again at each restart, so it must not be replaced by a new one.
    const settings: JsonObject = { ...request };
    const portfolio = createPortfolio(desk, jsonObjectsIn(request.portfolio));
    const history = createRebalanceHistory(desk, portfolio);
    // Adds a history record only if something was traded. The result tells the watches whether to
    // restart at once or to wait for an hour.
    const rebalanceNow = (type: string, withdrawal = 0n) => {
      const trades = portfolio.rebalance(withdrawal);
      if (trades.length) history.add(type, trades);
      return trades.length > 0;
    };
    const watches = createPortfolioWatches(desk, settings, portfolio, rebalanceNow);

    /** When trading started, and the coin whose price started it, if any. Undefined before. */
    let start: { time: number; coin?: string } | undefined;
    /** Functions that cancel the watches for the coins' trigger prices. */
    const startWatches: (() => void)[] = [];
    // Runs once: either directly below, or when the first trigger price is reached. The other
    // triggers are cancelled first, as a second one would start the bot again. The snapshot
    // follows the purchases to show the amounts bought, and the rule is watched last because its
    // deviation check reads holdings and cash when it is set up.
    const startTrading = (triggerCoin?: string) => {
      for (const cancel of startWatches) cancel();
      start = { time: desk.now(), coin: triggerCoin };
      // The first purchases don't count as rebalancing, so they aren't added to the history.
      portfolio.rebalance(0n);
      portfolio.saveInitialState();
      history.takeSnapshot();
      watches.restart();
    };
    // If coins have trigger prices, the first one reached starts the whole bot.
    const coinsWithCondition = portfolio
      .coins()
      .filter((coin) => coin.pair && parseMoney(coin.settings.condition));
    for (const coin of coinsWithCondition) {
      const condition = parseMoney(coin.settings.condition) ?? 0n;
      const begin = () => {
        startTrading(coin.base);
        desk.changed();
      };
      // A condition of 90 at a price of 100 waits for a fall, one of 110 for a rise. A condition
      // equal to the price counts as "below".
      const side = condition > portfolio.priceOf(coin) ? 'above' : 'below';
      startWatches.push(desk.atPrice(side, condition, begin, coin.pair));
    }
    if (!coinsWithCondition.length) startTrading();

    // Uses the calculation in `terms` for other coins. `investment` takes precedence over
    // `total_invest`, so the huge amount keeps the minimum check from failing. Fewer than two
    // coins or a share of 0 are still rejected.
    const minInvestmentOf = (entries: JsonObject[]) =>
      rebalance.terms(
        { ...settings, portfolio: entries, investment: formatMoney(unlimitedInvestment) },
        desk.pair,
        desk.core,
      ).minInvestment;
    // The money must arrive before the rebalancing, which can then spread it over the coins.
    // Before the start, it only adds to the funds for the first purchases.
    const deposit = (amount: Money) => {
      if (amount <= 0n) throw new RejectedRequestError(-30002, 'invalid amount');
      const result = desk.transfer('investment', 'in', amount);
      if (start) {
        rebalanceNow('add_position');
        watches.restart();
      }
      return result;
    };
    // Works in the opposite order to `deposit`: coins are sold first to free the amount, then it
    // is paid out. With a total value of 120 and a minimum of 50, at most 70 can be withdrawn.
    const withdraw = (amount: Money) => {
      const activeEntries = portfolio.activeCoins().map((coin) => coin.settings);
      const maxWithdrawal = zeroIfNegative(desk.totalValue() - minInvestmentOf(activeEntries));
      if (amount <= 0n || amount > maxWithdrawal) throw aboveMaximumError(maxWithdrawal);
      if (start) rebalanceNow('reduce_position', amount);
      // The sales may leave less than the requested amount, so the payout is limited to the quote
      // coin that is there.
      const result = desk.transfer('investment', 'out', minOf(amount, desk.botBalance(quote)));
      if (start) watches.restart();
      return result;
    };
    return {
      record: () => {
        const { portfolio: coinRecords, ...amounts } = portfolio.record();
        const initialCoinValue = sumOf(portfolio.coins(), ({ initAmount, initPrice }) =>
          multiply(initAmount, initPrice),
        );
        // Later entries win: current amounts replace the requested ones, and the fields below
        // replace both.
        return {
          ...settings,
          ...amounts,
          portfolio: coinRecords.map((coinRecord) => ({
            ...coinRecord,
            trigger_time: start && coinRecord.base === start.coin ? start.time : 0,
          })),
          condition: coinsWithCondition[0]?.settings.condition,
          condition_triggered: start !== undefined,
          total_invest: formatMoney(desk.invested()),
          // Rest of the investment after the first purchases.
          init_quote_amount: formatMoney(investmentOf(request) - initialCoinValue),
          rebalance_record_count: history.count(),
        };
      },
      close: (options) => portfolio.close({ isSelling: isSelling(options) }),
      lists: history.lists,
      actions: {
        rename: ({ user_order_name }) => {
          settings.user_order_name = user_order_name;
          return { user_order_name };
        },
        // The rule is checked on a merged copy first, so a rejected one leaves the settings as
        // they were. Fields that the request omits keep their values.
        update_rebalance_param: (rule) => {
          const changed = { ...settings, ...rule };
          checkRule(readRule(changed));
          Object.assign(settings, rule);
          // After a momentum rule, the saved shares apply again.
          if (!readRule(settings)?.percents) portfolio.resetWeights();
          // Before the start nothing is watched yet, and `startTrading` will read the new
          // settings.
          if (start) watches.restart();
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
          if (start) watches.restart();
        },
        update_portfolio: ({ portfolio: entries, allocate_out }) => {
          // The app sends `isDeleted`, while records have `is_deleted`.
          const newEntries = jsonObjectsIn(entries).filter(
            ({ is_deleted, isDeleted }) => !is_deleted && !isDeleted,
          );
          // Also rejects invalid shares, before the portfolio is touched.
          const minInvestment = minInvestmentOf(newEntries);
          if (desk.totalValue() < minInvestment)
            throw new RejectedRequestError(-60006, `at least ${formatMoney(minInvestment)}`);
          portfolio.replaceCoins(newEntries);
          // A bot that still waits for its trigger price only gets the new list. Otherwise the
          // snapshot is taken after the trades and withdrawals, to show their result, and the
          // watches restart with the new targets.
          if (start) {
            rebalanceNow('modify_portfolio');
            if (allocate_out === true) portfolio.withdrawRemovedCoins();
            history.takeSnapshot();
            watches.restart();
          }
          return { portfolio: newEntries };
        },
        // Merges the fields into each matching coin's settings. Entries for coins that the
        // portfolio doesn't hold are ignored.
        modify_slippage: ({ portfolio: entries }) => {
          for (const { base, ...slippages } of jsonObjectsIn(entries))
            for (const coin of portfolio.coins())
              if (coin.base === base) coin.settings = { ...coin.settings, ...slippages };
        },
        transfer: ({ type, direction, amount }) => {
          if (type === 'allocate_out') return portfolio.withdrawRemovedCoins();
          // A missing amount becomes 0, which both functions reject. Every direction other than
          // "in" is a withdrawal.
          const requestedAmount = parseMoney(amount) ?? 0n;
          return direction === 'in' ? deposit(requestedAmount) : withdraw(requestedAmount);
        },
      },
    };
  },
};
