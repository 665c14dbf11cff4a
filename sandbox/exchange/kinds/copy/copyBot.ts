import { Refusal } from '../../../account/Refusal';
import type { Item } from '../../../market/wire';
import type { Bot, Desk, Holding, Kind } from '../../bots/bot';
import { least, type Money, over, readMoney, textOf, times } from '../../money';
import { pageOf } from '../../pages';
import { shareOf, tooLittle, tooMuch, watchShares } from '../shares';
import { entriesOf, stopOf } from '../stops';

/** Where the kinds of bot that can be copied say how much goes in. */
const sums = ['quote_total_investment', 'quote_investment', 'total_invest', 'investment', 'amount'] as const;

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

const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

/** A leader's parameters as they are now, for another sum. */
export const requestLike = ({ request, bot }: Holding, invested: string): Item => {
  const sum = sums.find((name) => request[name]);
  if (!sum) throw new Refusal(-1, 'this bot takes coins that a copy does not have');
  const now = bot.record() as Item;
  const { client_order_id: _id, condition: _trigger, extra_margin_amount: _margin, ...others } = request;
  // The leader's bonus pays for the leader.
  const { bonus_id: _bonus, investment_from: _source, ...own } = others;
  const settings = Object.entries(own).map(([name, value]) => [
    name,
    isPlain(value) && isPlain(now[name]) ? now[name] : value,
  ]);
  return { ...Object.fromEntries(settings), base_total_investment: undefined, [sum]: invested };
};

/** For a strategy that gets only a part of a copy's money: what is spare isn't there for it. */
const deskWithout = (desk: Desk, spare: () => Money): Desk => ({
  ...desk,
  balance: (coin) => desk.balance(coin) - (coin === desk.pair.quote ? spare() : 0n),
  worth: () => desk.worth() - spare(),
  invested: () => desk.invested() - spare(),
  // What is spare changes when its user moves money, and then this begins anew.
  whenWorth: (side, level, act) =>
    desk.whileHolding((leave) =>
      desk.whenWorth(side, level + spare(), () => {
        leave();
        act();
      }),
    ),
});

/** Runs a bot like somebody else's, and goes on changing it as its leader does. */
export const copyBot = (copyable: readonly Kind[], leaderOf: (id: unknown) => Holding): Kind => {
  const read = ({ copy_from, quote_investment, follow_type, once_amount }: Item) => {
    const leader = leaderOf(copy_from);
    if (leader.status !== 'open' || !copyable.includes(leader.kind))
      throw new Refusal(-1, 'this bot can not be copied');
    const whole = readMoney(quote_investment) ?? 0n;
    const isFixed = follow_type === 'FIX_AMOUNT';
    // In proportion, the one strategy of a leader gets everything.
    const once = isFixed ? (readMoney(once_amount) ?? 0n) : whole;
    return { leader, whole, once, isFixed };
  };
  return {
    type: 'copy_bot',
    complete: (request) => {
      const { pair, names } = leaderOf(request.copy_from);
      const { base, quote } = pair;
      return { bot_name: names.bot_name, ...request, base, quote, copy_type: 'copy_trade' };
    },
    terms: (asked, pair, core) => {
      const { leader, whole, once } = read(asked);
      const terms = leader.kind.terms(requestLike(leader, textOf(once)), pair, core);
      if (whole < once) throw tooLittle(once);
      return once === whole ? terms : { ...terms, funds: [[pair.quote, whole]] };
    },
    start: (desk, asked) => {
      const { leader, whole, once, isFixed } = read(asked);
      const { pair, core, id } = desk;
      /** Waits for the leader's next strategies. */
      let spare = whole;
      let inner: Bot['inner'];
      let startTime = 0;
      const begin = () => {
        const amount = isFixed ? once : spare;
        const request = requestLike(leader, textOf(amount));
        leader.kind.terms(request, pair, core);
        spare -= amount;
        startTime = desk.now();
        const bot = leader.kind.start(
          deskWithout(desk, () => spare),
          request,
        );
        inner = { id: `${id}-1`, kind: leader.kind, bot, request };
      };
      const { sub_order_ids: synced } = asked;
      if (!Array.isArray(synced) || synced.includes(leader.id)) begin();
      const createTime = desk.now();
      const agreed = shareOf(leader.share?.settings.share_ratio);
      const operations: object[] = [];
      let given = 0n;
      let coinsAtEnd: [coin: string, amount: bigint][] | undefined;
      /** What its user has set, whatever the leader does: amounts that the copy may gain or lose. */
      const { profit_stop_amount = '', loss_stop_amount = '' } = asked;
      const stops: Item = { profit_stop_amount, loss_stop_amount };
      let leaveStops: (() => void) | undefined;
      const watchStops = () => {
        leaveStops?.();
        const shareOfInvested = (amount: unknown) => over(readMoney(amount) ?? 0n, desk.invested());
        leaveStops = watchShares(
          desk,
          textOf(shareOfInvested(stops.profit_stop_amount)),
          textOf(-shareOfInvested(stops.loss_stop_amount)),
        );
      };
      watchStops();

      /** Of what it has gained in the end, the leader gets the share that was agreed on. */
      const thankLeader = () => {
        const share = times(desk.worth() - desk.invested(), agreed);
        given = share > 0n ? least(share, desk.balance(pair.quote)) : 0n;
        core.ledger.move(desk.purse, `${leader.userId}/spot`, pair.quote, given, 'profit_share', leader.id);
      };
      /** A strategy keeps its fixed amount: more money is there for the next ones. */
      const moveSpare = ({ direction, amount: text }: Item) => {
        const amount = readMoney(text) ?? 0n;
        const isIn = direction === 'in';
        const most = isIn ? desk.available(pair.quote) : spare;
        if (amount > most) throw tooMuch(most);
        spare += isIn ? amount : -amount;
        return desk.move('investment', isIn ? 'in' : 'out', amount);
      };
      const groupOf = () => {
        const coins = coinsAtEnd ?? core.ledger.coinsOf(desk.purse);
        const worked = {
          quote_type_investment: textOf(desk.invested() - spare),
          current_portfolio_list: coins.map(([base, amount]) => ({
            base,
            amount: textOf(base === pair.quote ? amount - spare : amount),
          })),
          position_list: [],
        };
        const { type } = leader.kind;
        const started = inner && {
          ...worked,
          hm_order_id: inner.id,
          quote: pair.quote,
          start_time: startTime,
          order_status: coinsAtEnd ? 'closed' : 'open',
        };
        return {
          group_id: id,
          quote_type: pair.quote,
          name: leader.names.bot_name,
          state: coinsAtEnd ? 'closed' : 'running',
          create_time: createTime,
          order_nums: inner ? 1 : 0,
          group_sub_types: inner ? [type] : [],
          group_sub_order_types: inner ? [{ hm_order_id: inner.id, hm_order_type: type }] : [],
          sub_order_list: started ? [started] : [],
          ...worked,
          quote_type_investment: textOf(desk.invested()),
        };
      };
      return {
        record: () => ({
          ...inner?.bot.record(),
          ...stops,
          group_info: groupOf(),
          follow_type: isFixed ? 'FIX_AMOUNT' : 'FIX_RATIO',
          running_order_quote_investment: textOf(desk.invested() - spare),
          usable_quote_amount: textOf(isFixed ? spare : desk.balance(pair.quote)),
          kol_nickname: leader.share?.settings.nickname,
          share_ratio: textOf(agreed),
          given_share_profit: textOf(given),
        }),
        close: (options) => {
          inner?.bot.close(options);
          thankLeader();
          coinsAtEnd = core.ledger.coinsOf(desk.purse);
        },
        orders: () => inner?.bot.orders?.() ?? [],
        get inner() {
          return inner;
        },
        get lists() {
          return {
            ...inner?.bot.lists,
            operation_list: (query: Record<string, string>) => pageOf(operations.toReversed(), query),
          };
        },
        actions: {
          transfer: (body) => {
            // Profit stays until the end, when the leader gets a share of it.
            if (body.type !== 'invest') throw new Refusal(-1, `a copy takes no ${String(body.type)}`);
            const moved =
              inner && !isFixed
                ? inner.bot.actions?.transfer?.({ ...body, type: 'investment' })
                : moveSpare(body);
            watchStops();
            return moved;
          },
          trigger_price: (body) => {
            for (const { type, value = '' } of entriesOf(body, () => true)) {
              const stop = stopOf(type);
              if (stop) stops[`${stop}_amount`] = value;
            }
            watchStops();
          },
        },
        follow: (action, body) => {
          if (!followed.has(action)) return;
          // The leader's own money stays the leader's business.
          const { quote_invest: _invested, ...settings } = body;
          const note = (status: string) =>
            operations.push({ action, status, create_time: desk.now(), params: settings });
          try {
            if (inner) inner.bot.actions?.[action]?.(settings);
            else if (action !== 'pause') begin();
            note('success');
          } catch (error) {
            // What a smaller sum does not allow leaves the copy as it is.
            if (!(error instanceof Refusal)) throw error;
            note('error');
          }
        },
      };
    },
  };
};
