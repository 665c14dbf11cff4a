// Simulates savings plans and TWAP orders.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { hour, second } from '../../../core/spans';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import { houseAccount } from '../../ledger';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  sumOf,
} from '../../money';
import { pageOf } from '../../pages';
import { affordableAmount, withFee } from '../../spot/trade';
import { belowMinimumError, minOrderSize } from '../shares';

/** Interval of staking rewards and their fraction of the coins. Only newer plans ("enhanced_aip") pay them. */
const stakingInterval = 8 * hour;
const stakingRate = money('0.00003');
/** Minimum interval in seconds. */
const minInterval = 10;

const intervalOf = ({ interval }: JsonObject) => {
  const seconds = Number(interval);
  if (!(seconds >= minInterval)) throw new RejectedRequestError(-3001, 'invalid interval');
  return seconds * second;
};
/** Amount of each purchase, in the quote coin. */
const volumeOf = ({ per_volume }: JsonObject) => parseMoney(per_volume) ?? 0n;

const isSameNumber = (a: unknown, b: unknown) => Number(a ?? 0) === Number(b ?? 0);

const checkPlan = (plan: JsonObject, minVolume: Money) => {
  intervalOf(plan);
  if (volumeOf(plan) < minVolume) throw belowMinimumError(minVolume);
};

/** The plan of each coin, with its own interval and amount. A request of the older type "aip" is the plan of its only coin. */
const plansOf = (request: JsonObject) =>
  request.coins === undefined ? [request] : jsonObjectsIn(request.coins);

/**
 * Savings plan: buys coins for the same amount at regular intervals. Each purchase is paid from the user's account, and skipped
 * if the balance is too low or the price is above the plan's limit.
 */
export const recurringBuy = (type: string): Kind => ({
  type,
  terms: (request, pair, core) => {
    const plans = plansOf(request);
    if (!plans.length) throw new RejectedRequestError(-3001, 'no coins');
    const minVolume = minOrderSize(core, pair.quote);
    for (const plan of plans) {
      checkPlan(plan, minVolume);
      if (!core.market.find(`${String(plan.base)}/${pair.quote}`))
        throw new RejectedRequestError(-1, 'unknown pair');
    }
    // Takes no funds at the start: each purchase is paid when it is due.
    return { funds: [], minInvestment: minVolume };
  },
  start: (desk, request) => {
    const { pair } = desk;
    /** Plans with a time in the future wait for it. */
    const firstTime = Math.max(desk.now(), Number(request.start_time) || 0);
    const startPlan = (planSettings: JsonObject) => {
      const coinPair = desk.pairOf(String(planSettings.base));
      const settings = { ...planSettings };
      let nextPurchase = firstTime;
      const buy = () => {
        const [volume, price] = [volumeOf(settings), desk.price(coinPair)];
        const limit = parseMoney(settings.price_limit);
        const amount = affordableAmount(coinPair, volume, price);
        const isAffordable = desk.userAvailable(pair.quote) >= volume;
        if (isAffordable && amount && (!limit || price <= limit)) {
          desk.transfer('investment', 'in', minOf(volume, withFee(multiply(price, amount))));
          desk.trade('buy', amount, price, { pair: coinPair });
          desk.changed();
        }
        scheduleNext();
      };
      const scheduleNext = () => {
        nextPurchase += intervalOf(settings);
        stop = desk.at(nextPurchase, buy);
      };
      let stop = desk.at(nextPurchase, buy);
      return {
        base: coinPair.base,
        pair: coinPair,
        settings,
        record: () => ({ ...settings, next_time: nextPurchase }),
        /** Restarts the interval from now. */
        restart: () => {
          stop();
          nextPurchase = desk.now();
          scheduleNext();
        },
      };
    };
    const plans = plansOf(request).map(startPlan);
    const changes: JsonObject[] = [];

    const { ledger } = desk.core;
    const payStakingRewards = () => {
      for (const { base } of plans)
        ledger.move(
          houseAccount,
          desk.ledgerAccount,
          base,
          roundDown(multiply(desk.botBalance(base), stakingRate), 8),
          'staking',
          desk.id,
        );
      desk.at(desk.now() + stakingInterval, payStakingRewards);
      desk.changed();
    };
    if (type === 'enhanced_aip' && request.staking !== false)
      desk.at(desk.now() + stakingInterval, payStakingRewards);

    // After the end, records still contain the coins from before the final sale, and the value after it.
    let finalBalances: Map<string, Money> | undefined;
    let finalValue: Money | undefined;
    const amountOf = (coin: string) =>
      finalBalances ? (finalBalances.get(coin) ?? 0n) : desk.botBalance(coin);
    return {
      record: () => ({
        coins: plans.map(({ base, record }) => ({
          ...record(),
          base,
          current_base_amount: formatMoney(amountOf(base)),
        })),
        staking: request.staking,
        total_invest: formatMoney(desk.invested()),
        profit: formatMoney((finalValue ?? desk.totalValue()) - desk.invested()),
        // Sales at the end don't count.
        trx_history: desk.trades.filter(({ tag }) => !tag).length,
      }),
      close: (options) => {
        finalBalances = new Map(desk.core.ledger.coinsOf(desk.ledgerAccount));
        for (const plan of isSelling(options) ? plans : []) {
          const amount = desk.botBalance(plan.base);
          if (amount) desk.trade('sell', amount, undefined, { pair: plan.pair, tag: 'close_position' });
        }
        finalValue = desk.totalValue();
      },
      lists: {
        incomes: (query) => {
          // `of` is the id of the bot that received the reward.
          const rewardEntries = ledger.journal.filter(({ why, of }) => why === 'staking' && of === desk.id);
          const rows = rewardEntries.map(({ time, coin, amount }) => ({
            coin,
            amount: formatMoney(amount),
            timestamp: Math.floor(time / second),
          }));
          return pageOf(rows.toReversed(), query);
        },
        adjust_record_list: (query) => pageOf(changes.toReversed(), query),
      },
      actions: {
        /** Buys once more, besides the regular purchases. Coins are bought in the same proportions. */
        transfer: ({ direction, amount }) => {
          if (direction !== 'in')
            throw new RejectedRequestError(-30002, 'a plan gives nothing back before its end');
          const totalVolume = sumOf(plans, ({ settings }) => volumeOf(settings));
          const transferAmount = parseMoney(amount) ?? 0n;
          const minVolume = minOrderSize(desk.core, pair.quote);
          const purchases = plans.map(({ pair: purchasedPair, settings }) => {
            const share = divide(volumeOf(settings), totalVolume);
            const [part, price] = [multiply(transferAmount, share), desk.price(purchasedPair)];
            // The error contains the minimum transfer, with which this coin's part is large enough.
            if (part < minVolume) throw belowMinimumError(divide(minVolume, share));
            const quantity = affordableAmount(purchasedPair, part, price);
            return { purchasedPair, quantity, cost: minOf(part, withFee(multiply(price, quantity))) };
          });
          const result = desk.transfer(
            'investment',
            'in',
            sumOf(purchases, ({ cost }) => cost),
          );
          for (const { purchasedPair, quantity } of purchases)
            if (quantity) desk.trade('buy', quantity, undefined, { pair: purchasedPair });
          return result;
        },
        adjust_param: ({ base, interval, per_volume, price_limit }) => {
          const plan = plans.find((candidate) => candidate.base === base);
          if (!plan) throw new RejectedRequestError(-1, 'unknown coin');
          const sentSettings = Object.entries({ interval, per_volume, price_limit });
          const changedSettings = Object.fromEntries(sentSettings.filter(([, value]) => value !== undefined));
          checkPlan({ ...plan.settings, ...changedSettings }, minOrderSize(desk.core, pair.quote));
          // One entry for each changed setting. Settings with the same value as before are skipped.
          for (const [name, value] of Object.entries(changedSettings))
            if (!isSameNumber(value, plan.settings[name]))
              // "0": the setting was removed, such as a price limit.
              changes.push({ base, [name]: String(value || 0), create_time: desk.now() });
          Object.assign(plan.settings, changedSettings);
          if (interval !== undefined) plan.restart();
        },
      },
    };
  },
});

/** Splits a large order into equal parts at regular intervals, to limit its effect on the price. */
export const orderInParts: Kind = {
  type: 'twap',
  terms: (request, pair, core) => {
    const { side, total_times, total_volume } = request;
    const [count, total] = [Number(total_times), parseMoney(total_volume) ?? 0n];
    intervalOf(request);
    if (!(Number.isInteger(count) && count > 0))
      throw new RejectedRequestError(-3001, 'invalid number of parts');
    // `total_volume` is in the quote coin for purchases, and in the base coin for sales. `minVolume` is always in the quote coin.
    const isBuy = side === 'buy';
    const minVolume = minOrderSize(core, pair.quote);
    const part = isBuy ? total / BigInt(count) : multiply(total / BigInt(count), core.priceOf(pair));
    const minTotal = minVolume * BigInt(count);
    const minimum = isBuy ? minTotal : divide(minTotal, core.priceOf(pair));
    if (part < minVolume) throw belowMinimumError(minimum);
    return { funds: [[isBuy ? pair.quote : pair.base, total]], minInvestment: minimum };
  },
  start: (desk, { side, total_times, total_volume, ...request }) => {
    const { pair } = desk;
    const count = Number(total_times);
    const part = (parseMoney(total_volume) ?? 0n) / BigInt(count);
    let finishedParts = 0;
    const trade = () => {
      const price = desk.price();
      const isLast = finishedParts === count - 1;
      const amountToSell = () =>
        // The last sale includes what rounding has left of the earlier ones.
        isLast ? desk.botBalance(pair.base) : roundDown(part, pair.amountDecimals);
      const amount = side === 'buy' ? affordableAmount(pair, part, price) : amountToSell();
      if (amount) desk.trade(side === 'buy' ? 'buy' : 'sell', amount, price);
      finishedParts += 1;
      if (isLast) return desk.end();
      desk.at(desk.now() + intervalOf(request), trade);
      desk.changed();
    };
    desk.at(desk.now(), trade);
    return {
      record: () => ({
        finished_times: finishedParts,
        filled_amount: formatMoney(desk.trades.reduce((sum, { amount }) => sum + amount, 0n)),
        filled_value: formatMoney(desk.trades.reduce((sum, { value }) => sum + value, 0n)),
      }),
      // The rest of a canceled order returns to the user as it is.
      close: () => {},
    };
  },
};
