// Simulates spot martingale bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import { type ExchangeCore, requirePair } from '../../core';
import {
  formatMoney,
  maxOf,
  type Money,
  multiply,
  parseMoney,
  smallestStep,
  sumOf,
  zeroIfNegative,
} from '../../money';
import {
  aboveMaximumError,
  belowMinimumError,
  investmentOf,
  minOrderSize,
  watchProfitStops,
} from '../shares';
import { runCoin } from './coinRounds';
import { type Round, roundsToWire } from './martingaleRounds';
import { sharesIn, stepsOf } from './roundSteps';

/** Number of coins that are traded at the same time. */
const slotsOf = ({ coins, max_active_coins }: JsonObject): number => {
  const { length } = jsonObjectsIn(coins);
  return Math.min(Number(max_active_coins) || length, length);
};

/** Minimum investment for each coin that is traded at the same time. */
const minInvestmentPerCoin = (request: JsonObject, { quote }: Pair, core: ExchangeCore): Money => {
  const minOrder = minOrderSize(core, quote);
  const minima = jsonObjectsIn(request.coins).map((coin) => {
    const [steps, coinPair] = [stepsOf(coin), requirePair(core, coin.base, quote)];
    if (!steps.length || steps.some(({ profit, shares }) => profit <= 0n || shares <= 0n))
      throw new RejectedRequestError(-3001, 'invalid steps');
    const step = multiply(core.priceOf(coinPair), smallestStep(coinPair.amountDecimals));
    // The orders of a round (its steps) consist of shares. One share must be worth at least twice the smallest possible order.
    return multiply((step > minOrder ? step : minOrder) * 2n, sharesIn(steps));
  });
  return maxOf(0n, ...minima);
};

/** Buys in growing steps while the price falls, and sells with a profit when it recovers. Then the next round begins. */
export const martingale: Kind = {
  type: 'martingale',
  terms: (request, pair, core) => {
    const minimum = minInvestmentPerCoin(request, pair, core) * BigInt(slotsOf(request));
    const investment = investmentOf(request);
    if (!minimum || investment < minimum) throw belowMinimumError(minimum);
    return { funds: [[pair.quote, investment]], minInvestment: minimum };
  },
  start: (desk, request) => {
    const { quote } = desk.pair;
    const settings: JsonObject = { ...request };
    const rounds: Round[] = [];
    let profit = 0n;
    // Balances when the bot ended, before its last sale. The record shows them, as the bot's account is empty afterwards.
    let finalBalances: Map<string, Money> | undefined;
    let cashAtEnd = 0n;

    const coinSettings = jsonObjectsIn(request.coins).map((coin) => ({ ...coin }));
    const slots = slotsOf(request);
    const coins = coinSettings.map((coin) => {
      const runner: ReturnType<typeof runCoin> = runCoin(desk, coin, {
        budget: () => desk.invested() / BigInt(slots),
        recordRound: () => {
          const { base } = runner;
          const round = { round: rounds.length + 1, base, start: desk.now(), finish: 0, trades: [] };
          rounds.push(round);
          return round;
        },
        onRoundEnd: (roundProfit) => {
          profit += roundProfit;
          // The coin goes to the end of the queue, and the first one in it starts a round: the same coin if no other is waiting.
          waitingCoins.push(runner);
          watchStops();
          waitingCoins.shift()?.start();
          desk.changed();
        },
      });
      return runner;
    });
    const waitingCoins = coins.slice(slots);

    let cancelStops: (() => void) | undefined;
    const watchStops = () => {
      cancelStops?.();
      const { stop_profit_percentage, stop_loss_percentage, unrealized_stop_loss_percentage } = settings;
      const cancelShareStops = watchProfitStops(desk, stop_profit_percentage, stop_loss_percentage);
      const openLossLimit = parseMoney(unrealized_stop_loss_percentage) ?? 0n;
      // A limit of -0.2 ends the bot at an unrealized loss of 20%. The bot's value includes realized profit, so the minimum does, too.
      const minValue = () => desk.invested() + profit + multiply(desk.invested(), openLossLimit);
      const end = () => desk.end('loss_stop', { close_sell_model: 'TO_QUOTE' });
      const cancelOpenLossStop = openLossLimit ? desk.whenTotalValue('below', minValue, end) : undefined;
      cancelStops = () => {
        cancelShareStops();
        cancelOpenLossStop?.();
      };
    };
    for (const coin of coins.slice(0, slots)) coin.start();
    watchStops();

    /**
     * Cash that isn't reserved for further orders of running rounds, or as the minimum for those that wait for their start. Only
     * this can be withdrawn.
     */
    const idleFunds = () => {
      const waitingRounds = slots - rounds.filter(({ finish }) => !finish).length;
      const reserved =
        sumOf(coins, (coin) => coin.needed()) +
        minInvestmentPerCoin(request, desk.pair, desk.core) * BigInt(waitingRounds);
      return zeroIfNegative(desk.botBalance(quote) - reserved);
    };
    const currentRound = () => rounds.findLast(({ finish }) => !finish);
    return {
      record: () => ({
        ...settings,
        coins: coins.map((coin) => coin.record(finalBalances?.get(coin.base) ?? desk.botBalance(coin.base))),
        is_multi: coins.length > 1,
        profit: formatMoney(profit),
        total_invest: formatMoney(desk.invested()),
        current_quote_amount: formatMoney(finalBalances ? cashAtEnd : desk.botBalance(quote)),
        current_round_base: currentRound()?.base ?? coins[0]?.base,
        round_count: rounds.length,
        condition_triggered: coins.some((coin) => coin.isTriggered()),
      }),
      close: (options) => {
        finalBalances = new Map(coins.map(({ base }) => [base, desk.botBalance(base)]));
        cashAtEnd = desk.botBalance(quote);
        if (isSelling(options)) for (const coin of coins) profit += coin.sellAll();
      },
      orders: () => coins.flatMap((coin) => coin.orders()),
      lists: {
        idle_funds: () => ({ idle_funds: [{ coin: quote, transferable: formatMoney(idleFunds()) }] }),
        rounds: (query) => roundsToWire(rounds, quote, query),
      },
      actions: {
        transfer: ({ direction, amount: sentAmount }) => {
          const amount = parseMoney(sentAmount) ?? 0n;
          const transferDirection = direction === 'in' ? 'in' : 'out';
          if (amount <= 0n || (transferDirection === 'out' && amount > idleFunds()))
            throw aboveMaximumError(idleFunds());
          const result = desk.transfer('investment', transferDirection, amount);
          watchStops();
          return result;
        },
        // Changes the price range in which the bot may buy a coin. Missing limits stay as they are.
        stop_scaling_price: ({ base, stop_scaling_price, stop_scaling_price_bottom }) => {
          const prices = Object.entries({ stop_scaling_price, stop_scaling_price_bottom });
          const coin = coins.find((candidate) => candidate.base === base);
          if (!coin) throw new RejectedRequestError(-1, 'unknown coin');
          coin.changeBand(Object.fromEntries(prices.filter(([, price]) => price !== undefined)));
          return { base };
        },
        signal: (body) => {
          for (const coin of coins) coin.changeSignal(body);
        },
        update_stop_percentage: (body) => {
          for (const [name, value] of Object.entries(body))
            if (name.endsWith('_percentage')) settings[name] = value;
          watchStops();
          return { ...body };
        },
      },
    };
  },
};
