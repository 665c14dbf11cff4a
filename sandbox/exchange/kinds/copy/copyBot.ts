import { Refusal } from '../../../account/Refusal';
import { type Item, itemsOf } from '../../../market/wire';
import { type Desk, type Holding, investedIn, isRunning, type Kind } from '../../bots/bot';
import { isSecret, requestLike, withoutParameters } from '../../bots/copies';
import type { Core } from '../../core';
import { least, type Money, money, over, readMoney, sumOf, textOf, times } from '../../money';
import { pageOf } from '../../pages';
import { tooLittle, tooMuch, watchShares } from '../shares';
import { entriesOf, stopOf } from '../stops';

/** What a copy takes over from its leader, beside the money. */
const followed: ReadonlySet<string> = new Set([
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
/** Some strategies sell coins for what they give back: with this part more, enough comes back after the fee. */
const costOfSelling = money('0.002');

/** Which part of its leader's money a strategy has. */
export const ratioOf = (strategy: Holding): Money =>
  strategy.whole
    ? over(
        investedIn(strategy),
        sumOf(strategy.whole.history.invested, ({ amount }) => amount),
      )
    : 0n;

/** The least with which a strategy can be copied. */
const leastOf = (strategy: Holding, core: Core): Money => {
  try {
    return strategy.kind.terms(requestLike(strategy, '0'), strategy.pair, core).least;
  } catch (error) {
    const minimum = error instanceof Refusal ? readMoney(error.data.min_investment) : undefined;
    if (minimum === undefined) throw error;
    return minimum;
  }
};

/** A strategy as a group tells of its bots: what was put in, and what it holds or has given back. */
const strategyToWire = ({ ledger, priceOf }: Core, strategy: Holding, endTime?: number) => {
  const { id, ledgerAccount, pair, createTime, returned } = strategy;
  return {
    // A strategy that has ended tells its last price. Its money stays in the bot until that ends, too.
    ...(endTime && { stop_run_price: textOf(priceOf(pair, endTime)) }),
    hm_order_id: id,
    quote: pair.quote,
    start_time: createTime,
    order_status: isRunning(strategy) ? 'open' : 'closed',
    quote_type_investment: textOf(investedIn(strategy)),
    current_portfolio_list: (returned ?? ledger.coinsOf(ledgerAccount)).map(([base, amount]) => ({
      base,
      amount: textOf(amount),
    })),
    position_list: [],
  };
};

const groupOf = ({ id, core, pair, parts, invested }: Desk, createTime: number, endTime?: number) => {
  const strategies = parts.map((part) => strategyToWire(core, part, endTime));
  return {
    group_id: id,
    quote_type: pair.quote,
    state: endTime ? 'closed' : 'running',
    create_time: createTime,
    order_nums: parts.length,
    quote_type_investment: textOf(invested()),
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

/** Runs several bots as one. Others can follow it: theirs do what it does, with money of their own. */
export const copyBot = (copyable: readonly Kind[], leaderOf: (id: unknown) => Holding): Kind => {
  const read = ({ copy_from, quote_investment, follow_type, once_amount }: Item) => {
    const whole = readMoney(quote_investment) ?? 0n;
    const isFixed = follow_type === 'FIX_AMOUNT';
    const leader = copy_from === undefined ? undefined : leaderOf(copy_from);
    if (leader && (!isRunning(leader) || leader.kind.type !== 'copy_bot'))
      throw new Refusal(-1, 'this bot can not be followed');
    return { leader, whole, isFixed, once: isFixed ? (readMoney(once_amount) ?? 0n) : 0n };
  };
  return {
    type: 'copy_bot',
    complete: (request) => {
      // The bot of a lead trader trades nothing by itself, but needs some pair all the same.
      if (request.copy_from === undefined) return { base: 'BTC', quote: 'USDT', ...request };
      const { base, quote } = leaderOf(request.copy_from).pair;
      return { ...request, base, quote, copy_type: 'copy_trade' };
    },
    terms: (asked, pair, core) => {
      const { leader, whole, once, isFixed } = read(asked);
      const minima = (leader?.parts.filter(isRunning) ?? []).map((strategy) => {
        const lowest = leastOf(strategy, core);
        return isFixed ? lowest : over(lowest, ratioOf(strategy));
      });
      const minimum = minima.reduce((most, each) => (each > most ? each : most), 0n);
      if ((isFixed ? once : whole) < minimum) throw tooLittle(minimum);
      if (whole < once) throw tooLittle(once);
      return { funds: [[pair.quote, whole]], least: minimum };
    },
    start: (desk, asked) => {
      const { leader, isFixed, once } = read(asked);
      const { quote } = desk.pair;
      const createTime = desk.now();
      const running = () => desk.parts.filter(isRunning);
      /** The copy's strategies by those of its leader. */
      const copies = new Map<string, Holding>();
      const begin = (strategy: Holding) => {
        const sum = isFixed ? once : times(desk.invested(), ratioOf(strategy));
        const request = requestLike(strategy, textOf(least(sum, desk.balance(quote))));
        copies.set(strategy.id, desk.openPart(strategy.kind.type, request));
      };
      const open = ({ hm_order_type, ...request }: Item) => {
        if (!copyable.some(({ type }) => type === hm_order_type))
          throw new Refusal(-1, `nobody can follow a ${String(hm_order_type)}`);
        const { id } = desk.openPart(hm_order_type, request);
        return { hm_order_id: id };
      };
      const { sub_order_ids: wanted } = asked;
      for (const strategy of leader?.parts.filter(isRunning) ?? [])
        if (!Array.isArray(wanted) || wanted.includes(strategy.id)) begin(strategy);
      for (const strategy of itemsOf(asked.strategies)) open(strategy);

      const operations: object[] = [];
      /** What its user has set, whatever the leader does: amounts that the copy may gain, or lose: those are below 0. */
      const { profit_stop_amount = '', loss_stop_amount = '' } = asked;
      const stops: Item = { profit_stop_amount, loss_stop_amount };
      let leaveStops: (() => void) | undefined;
      const watchStops = () => {
        leaveStops?.();
        const shareOfInvested = (amount: unknown) => over(readMoney(amount) ?? 0n, desk.invested());
        leaveStops = watchShares(
          desk,
          textOf(shareOfInvested(stops.profit_stop_amount)),
          textOf(shareOfInvested(stops.loss_stop_amount)),
        );
      };
      watchStops();

      /** Each strategy gets or gives its part. One that can't leaves it where it is. */
      const spread = (direction: 'in' | 'out', amount: Money) => {
        const parts = running();
        const atWork = sumOf(parts, investedIn);
        let left = amount;
        for (const [i, part] of parts.entries()) {
          const own = i === parts.length - 1 ? left : over(times(amount, investedIn(part)), atWork);
          left -= own;
          try {
            part.bot.actions?.transfer?.({ type: 'investment', direction, amount: textOf(own) });
          } catch (error) {
            if (!(error instanceof Refusal)) throw error;
          }
        }
      };
      const transfer = ({ type, direction, amount: text }: Item) => {
        // Profit stays until the end, when the leader gets a share of it.
        if (type !== 'invest') throw new Refusal(-1, `a copy bot takes no ${String(type)}`);
        const amount = readMoney(text) ?? 0n;
        const isIn = direction === 'in';
        const missing = amount - desk.balance(quote);
        // A fixed amount stays with its strategy: other money is there for the next ones.
        if (!isIn && !isFixed && missing > 0n) spread('out', over(missing, one - costOfSelling));
        const most = isIn ? desk.available(quote) : desk.balance(quote);
        if (amount <= 0n || amount > most) throw tooMuch(most);
        const moved = desk.move('investment', isIn ? 'in' : 'out', amount);
        if (isIn && !isFixed) spread('in', amount);
        watchStops();
        return moved;
      };

      let endTime: number | undefined;
      return {
        record: () => ({
          ...stops,
          group_info: groupOf(desk, createTime, endTime),
          ...(leader && { follow_type: isFixed ? 'FIX_AMOUNT' : 'FIX_RATIO' }),
          running_order_quote_investment: textOf(sumOf(running(), investedIn)),
          usable_quote_amount: textOf(desk.balance(quote)),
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
            for (const { type, value = '' } of entriesOf(body, () => true)) {
              const stop = stopOf(type);
              if (stop) stops[`${stop}_amount`] = value;
            }
            watchStops();
          },
          // Only leaders open strategies: copies open those of their leader by themselves.
          ...(!leader && { open_strategy: open }),
        },
        follow: (action, body, strategy) => {
          const copy = copies.get(strategy.id);
          const isOpen = copy !== undefined && isRunning(copy);
          // How much the leader puts in says nothing about the copy's money.
          const { quote_invest: _invested, ...settings } = body;
          const note = (status: string) =>
            operations.push({
              action,
              status,
              create_time: desk.now(),
              params: copy && isSecret(copy) ? withoutParameters(settings) : settings,
            });
          try {
            if (action === 'start') begin(strategy);
            else if (action === 'end' && isOpen) desk.endPart(copy, body);
            else if (followed.has(action) && isOpen) copy.bot.actions?.[action]?.(settings);
            else return;
            note('success');
          } catch (error) {
            // With less money than the leader has, a change can be refused: the copy then stays as it is.
            if (!(error instanceof Refusal)) throw error;
            note('error');
          }
        },
      };
    },
  };
};
