import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { hour, second } from '../../../core/spans';
import { type Item, jsonObjectsIn } from '../../../market/wire';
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

/** Interval and rate of staking rewards, which newer plans pay for the coins they hold. */
const stakingInterval = 8 * hour;
const stakingRate = money('0.00003');
/** Minimum interval in seconds. */
const minInterval = 10;

const intervalOf = ({ interval }: Item) => {
  const seconds = Number(interval);
  if (!(seconds >= minInterval)) throw new RejectedRequestError(-3001, 'invalid interval');
  return seconds * second;
};
const volumeOf = ({ per_volume }: Item) => parseMoney(per_volume) ?? 0n;

const same = (one: unknown, other: unknown) => Number(one ?? 0) === Number(other ?? 0);

const checkPlan = (plan: Item, minVolume: Money) => {
  intervalOf(plan);
  if (volumeOf(plan) < minVolume) throw belowMinimumError(minVolume);
};

/** Purchases of a plan. The older plan type has a single coin, without a list. */
const plansOf = (request: Item) => (request.coins === undefined ? [request] : jsonObjectsIn(request.coins));

/**
 * Savings plan: buys coins for the same amount at regular intervals. Each purchase is paid from the user's account, and skipped
 * if the balance is too low.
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
    return { funds: [], least: minVolume };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const startPlan = (given: Item) => {
      const own = desk.pairOf(String(given.base));
      const settings = { ...given };
      let next = desk.now();
      const buy = () => {
        const [volume, price] = [volumeOf(settings), desk.price(own)];
        const limit = parseMoney(settings.price_limit);
        const amount = affordableAmount(own, volume, price);
        const isAffordable = desk.available(pair.quote) >= volume;
        if (isAffordable && amount && (!limit || price <= limit)) {
          desk.move('investment', 'in', minOf(volume, withFee(multiply(price, amount))));
          desk.trade('buy', amount, price, { pair: own });
          desk.changed();
        }
        wait();
      };
      const wait = () => {
        next += intervalOf(settings);
        stop = desk.at(next, buy);
      };
      let stop = desk.at(next, buy);
      return {
        base: own.base,
        pair: own,
        settings,
        record: () => ({ ...settings, next_time: next }),
        /** Restarts the interval from now. */
        restart: () => {
          stop();
          next = desk.now();
          wait();
        },
      };
    };
    const plans = plansOf(request).map(startPlan);
    const changes: Item[] = [];

    const { ledger } = desk.core;
    const payForCoins = () => {
      for (const { base } of plans)
        ledger.move(
          houseAccount,
          desk.ledgerAccount,
          base,
          roundDown(multiply(desk.balance(base), stakingRate), 8),
          'staking',
          desk.id,
        );
      desk.at(desk.now() + stakingInterval, payForCoins);
      desk.changed();
    };
    if (type === 'enhanced_aip') desk.at(desk.now() + stakingInterval, payForCoins);

    let finalBalances: Map<string, Money> | undefined;
    let worthAtEnd: Money | undefined;
    const amountOf = (coin: string) => (finalBalances ? (finalBalances.get(coin) ?? 0n) : desk.balance(coin));
    return {
      record: () => ({
        coins: plans.map(({ base, record }) => ({
          ...record(),
          base,
          current_base_amount: formatMoney(amountOf(base)),
        })),
        total_invest: formatMoney(desk.invested()),
        profit: formatMoney((worthAtEnd ?? desk.worth()) - desk.invested()),
        // Sales at the end don't count.
        trx_history: desk.trades.filter(({ tag }) => !tag).length,
      }),
      close: (options) => {
        finalBalances = new Map(desk.core.ledger.coinsOf(desk.ledgerAccount));
        for (const plan of isSelling(options) ? plans : []) {
          const amount = desk.balance(plan.base);
          if (amount) desk.trade('sell', amount, undefined, { pair: plan.pair, tag: 'close_position' });
        }
        worthAtEnd = desk.worth();
      },
      lists: {
        incomes: (query) => {
          const paid = ledger.journal.filter(({ why, of }) => why === 'staking' && of === desk.id);
          const rows = paid.map(({ time, coin, amount }) => ({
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
          const whole = sumOf(plans, ({ settings }) => volumeOf(settings));
          const sum = parseMoney(amount) ?? 0n;
          const minVolume = minOrderSize(desk.core, pair.quote);
          const purchases = plans.map(({ pair: own, settings }) => {
            const share = divide(volumeOf(settings), whole);
            const [part, price] = [multiply(sum, share), desk.price(own)];
            if (part < minVolume) throw belowMinimumError(divide(minVolume, share));
            const quantity = affordableAmount(own, part, price);
            return { own, quantity, cost: minOf(part, withFee(multiply(price, quantity))) };
          });
          const moved = desk.move(
            'investment',
            'in',
            sumOf(purchases, ({ cost }) => cost),
          );
          for (const { own, quantity } of purchases)
            if (quantity) desk.trade('buy', quantity, undefined, { pair: own });
          desk.changed();
          return moved;
        },
        adjust_param: ({ base, interval, per_volume, price_limit }) => {
          const plan = plans.find((known) => known.base === base);
          if (!plan) throw new RejectedRequestError(-1, 'unknown coin');
          const changed = Object.entries({ interval, per_volume, price_limit });
          const wanted = Object.fromEntries(changed.filter(([, value]) => value !== undefined));
          checkPlan({ ...plan.settings, ...wanted }, minOrderSize(desk.core, pair.quote));
          // One entry for each changed setting. Settings with the same value as before are skipped.
          for (const [name, value] of Object.entries(wanted))
            if (!same(value, plan.settings[name]))
              changes.push({ base, [name]: value || '0', create_time: desk.now() });
          Object.assign(plan.settings, wanted);
          if (interval !== undefined) plan.restart();
        },
      },
    };
  },
});

/** Splits a large order into equal parts at regular intervals, to limit its effect on the price. */
export const partedOrder: Kind = {
  type: 'twap',
  terms: (request, pair, core) => {
    const { side, total_times, total_volume } = request;
    const [count, total] = [Number(total_times), parseMoney(total_volume) ?? 0n];
    intervalOf(request);
    if (!(Number.isInteger(count) && count > 0))
      throw new RejectedRequestError(-3001, 'invalid number of parts');
    const isBuy = side === 'buy';
    const minVolume = minOrderSize(core, pair.quote);
    const part = isBuy ? total / BigInt(count) : multiply(total / BigInt(count), core.priceOf(pair));
    const minTotal = minVolume * BigInt(count);
    const minimum = isBuy ? minTotal : divide(minTotal, core.priceOf(pair));
    if (part < minVolume) throw belowMinimumError(minimum);
    return { funds: [[isBuy ? pair.quote : pair.base, total]], least: minimum };
  },
  start: (desk, { side, total_times, total_volume, ...request }) => {
    const { pair } = desk;
    const count = Number(total_times);
    const part = (parseMoney(total_volume) ?? 0n) / BigInt(count);
    let done = 0;
    const trade = () => {
      const price = desk.price();
      const isLast = done === count - 1;
      const amount =
        side === 'buy'
          ? affordableAmount(pair, part, price)
          : isLast
            ? desk.balance(pair.base)
            : roundDown(part, pair.amountDecimals);
      if (amount) desk.trade(side === 'buy' ? 'buy' : 'sell', amount, price);
      done += 1;
      if (isLast) return desk.end();
      desk.at(desk.now() + intervalOf(request), trade);
      desk.changed();
    };
    desk.at(desk.now(), trade);
    return {
      record: () => ({
        finished_times: done,
        filled_amount: formatMoney(desk.trades.reduce((sum, { amount }) => sum + amount, 0n)),
        filled_value: formatMoney(desk.trades.reduce((sum, { value }) => sum + value, 0n)),
      }),
      close: () => {},
    };
  },
};
