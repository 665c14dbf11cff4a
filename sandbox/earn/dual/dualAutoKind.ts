/*
 * Runs a bot that reinvests its balance in dual investments, round by round. `start` invests in
 * the product that the user chose; when a round ends, `settled` either ends the bot or calls
 * `next`, which picks the best offer within the user's rules and passes it to `invest`. These
 * functions share the variables of `start`, such as the rules in `conf`, the current `cycle` and
 * the last conversion price. User actions change the same variables, so most of them take effect
 * when the next round is due. `record` derives the bot's public state from them.
 */
import { Refusal } from '../../account/Refusal';
import type { Kind } from '../../exchange/bots/bot';
import { tooLittle } from '../../exchange/kinds/shares';
import { type Money, money, over, readMoney, textOf, times } from '../../exchange/money';
import { isItem, type Item } from '../../market/wire';
import { type DualCycle, investDual } from './dualCycle';
import { dualAmount, dualTerms } from './dualKind';
import { type DualOffer, offerOf, offersOf, profitOf, quoteOf } from './dualProducts';

const day = 86_400_000;
const one = money(1);
/** What can be added to a running bot at once. */
export const leastMore = money(20);
export const mostMore = money(50_000);

const partOf = (request: Item, name: string): Item => {
  const part = request[name];
  // With an empty object for a missing or malformed part, reading a field gives undefined instead
  // of throwing.
  return isItem(part) ? part : {};
};
const isCycling = (kind: unknown) => kind === 'cycle_buy' || kind === 'adv_cycle_buy';
/** These end with their first exchange of one coin for the other. */
const isEnding = (kind: unknown) => String(kind).startsWith('price_limit');

/** Puts its money into one dual investment after the other, by the rules of its user. */
export const dualAutoBot: Kind = {
  type: 'dual_auto',
  isBot: false,
  complete: (request) => ({ ...request, quote: 'USDT' }),
  terms: (request, _pair, core) => {
    const first = partOf(request, 'first_invest');
    return dualTerms(offerOf(core, first.product_id, core.events.now()), first);
  },
  start: (desk, request) => {
    const kind = request.sub_order_type;
    let conf = partOf(request, 'conf');
    const first = partOf(request, 'first_invest');
    const firstOffer = offerOf(desk.core, first.product_id, desk.now());
    const { base, currency, type: originType } = firstOffer;
    const createTime = desk.now();

    let round = 0;
    let cycle: DualCycle | undefined;
    let changePrice: Money | undefined;
    let [subState, prepareState] = ['running', 'none'];
    let closed: { time: number; price: Money } | undefined;
    const trades: Item[] = [];
    const note = (type: string, coin: string, amount: Money, about: Item = {}) =>
      trades.push({ type, coin, amount: textOf(amount), time: desk.now(), ...about });

    // Once coins were converted, base coins are valued at that strike price, not at the market
    // price. After a purchase at 60,000, for example, 0.5 BTC count as 30,000, wherever the price
    // moves.
    const inCurrency = (coin: string, amount: Money) =>
      coin === currency ? amount : times(amount, changePrice ?? desk.price());
    let invested = inCurrency(
      firstOffer.type === 'DUAL_BASE' ? base : currency,
      dualAmount(firstOffer, first),
    );

    const end = (state: string) => {
      subState = state;
      desk.end();
    };
    const invest = (offer: DualOffer) => {
      const coin = offer.type === 'DUAL_BASE' ? base : currency;
      const amount = desk.balance(coin);
      // Increased before the investment starts, because its id contains the number: the first
      // round of a bot ends in "-1".
      round += 1;
      note('open', coin, amount);
      cycle = investDual(desk, offer, quoteOf(offer, desk.now()), amount, {
        id: `${desk.id}-${round}`,
        tag: String(request.invest_tag),
        settled,
      });
    };

    const given = (name: string) => readMoney(conf[name]);
    /** Whether its rules allow a strike price. */
    const fits = ({ type, strike }: DualOffer): boolean => {
      const isBase = type === 'DUAL_BASE';
      // A missing limit allows every strike price. Sales need at least the limit, purchases at
      // most.
      const reaches = (limit: Money | undefined) =>
        limit === undefined || (isBase ? strike >= limit : strike <= limit);
      const bound = given(isBase ? 'change_bound_min' : 'buy_bound_min') ?? given('bound_min');
      // Coins that were bought in an earlier round are measured from their purchase price, so that
      // a fallen market doesn't lower the minimum for selling them.
      const from = isBase && changePrice ? changePrice : desk.price();
      // With a bound of 0.05 and a price of 60,000, a sale needs a strike price of at least
      // 63,000, and a purchase one of at most 57,000.
      const far = bound === undefined ? undefined : times(from, isBase ? one + bound : one - bound);
      return (
        reaches(given(isBase ? 'sell_price' : 'buy_price')) && reaches(given('price_limit')) && reaches(far)
      );
    };
    const next = () => {
      const now = desk.now();
      // The coin that the bot holds decides the direction: any base coins are offered for sale
      // first, otherwise the currency is used to buy.
      const type = desk.balance(base) > 0n ? 'DUAL_BASE' : 'DUAL_CURRENCY';
      const longest = Number(conf.longest_period ?? 30) * day;
      // Makes terms of different lengths comparable: 0.002 for two days is 0.365 a year.
      // Multiplying first keeps the digits that an integer division would cut off.
      const yearly = (offer: DualOffer) =>
        (profitOf(quoteOf(offer, now)) * BigInt(365 * day)) / BigInt(offer.expireTime - now);
      const [best] = offersOf(desk.core, base, now)
        .filter((offer) => offer.type === type && offer.expireTime - now <= longest && fits(offer))
        .filter((offer) => yearly(offer) >= (given('target_min') ?? 0n))
        .toSorted((a, b) => Number(yearly(b) - yearly(a)));
      if (best) invest(best);
      else if (isCycling(kind)) desk.at(now + day, next);
      else end('undeal_closed');
    };
    const settled = () => {
      if (!cycle) return;
      const isConverted = cycle.isConverted();
      // Must be set before `next` runs, as `fits` measures the strike price of a sale from it.
      if (isConverted) changePrice = cycle.offer.strike;
      note('close', isConverted ? 'converted' : cycle.coin, cycle.amount);
      // The order matters: a bot that ends with its conversion reports "changed", even if the user
      // has also asked to end it.
      if (isConverted && isEnding(kind)) end('changed');
      else if (prepareState === 'prepare_close') end('user_closed');
      else if (request.auto_state === 'close') end('undeal_closed');
      else next();
    };
    // The first offer is taken as the user chose it, without checking `fits` or the minimum yield.
    // This call must follow the definition of `settled`, which `invest` hands to the cycle.
    invest(firstOffer);

    const income = () => {
      const held = inCurrency(base, desk.balance(base)) + desk.balance(currency);
      return held - invested;
    };
    const unsettled = () =>
      cycle && !cycle.isPaid()
        ? inCurrency(cycle.coin, times(cycle.amount, readMoney(cycle.record().base_settle_ratio) ?? 0n))
        : 0n;
    let last: object | undefined;
    const figures = () => {
      const gained = income() + unsettled();
      const share = invested ? over(gained, invested) : 0n;
      // Counts at least one day. Otherwise, a gain in the first minutes would be extrapolated to
      // an enormous yearly rate.
      const age = BigInt(Math.max(desk.now() - createTime, day));
      return {
        hold_base_amount: textOf(desk.balance(base)),
        hold_currency_amount: textOf(desk.balance(currency)),
        auto_static: {
          investment: textOf(invested),
          income: textOf(gained),
          unsettle_income: textOf(unsettled()),
          rota: textOf(share),
          apr: textOf((share * BigInt(365 * day)) / age),
        },
      };
    };
    return {
      record: () => ({
        hm_order_id: desk.id,
        hm_order_type: 'dual_auto',
        sub_order_type: kind,
        invest_tag: request.invest_tag,
        cate_type: isCycling(kind)
          ? 'auto_cycle'
          : originType === 'DUAL_BASE'
            ? 'auto_covered_gain'
            : 'auto_bottom_gain',
        hm_order_conf: conf,
        base,
        currency,
        base_precision: 8,
        currency_precision: 4,
        origin_dual_type: originType,
        current_dual_type: cycle?.offer.type,
        strategy_state: closed ? 'closed' : 'running',
        true_strategy_state: 'running',
        sub_state: subState,
        prepare_state: prepareState,
        origin_invest_amount: textOf(invested),
        ...(changePrice !== undefined && { change_price: textOf(changePrice) }),
        round,
        create_time: createTime,
        ...(closed && {
          close_time: closed.time,
          stop_run_time: closed.time,
          close_price: textOf(closed.price),
          stop_run_price: textOf(closed.price),
        }),
        current_invest: cycle?.record(),
        coin: currency,
        amount: textOf(invested),
        ...(last ?? figures()),
      }),
      close: () => {
        // Keeps the figures of this moment, which `record` returns from now on instead of
        // calculating them from balances and prices that change later.
        last = figures();
        closed = { time: desk.now(), price: desk.price() };
        cycle?.paidOut();
      },
      actions: {
        // It ends with its investment.
        cancel: () => {
          // Between two rounds, no later `settled` would notice the request, so the bot ends at
          // once. During a round, the request waits in `prepareState`, and `resume` can still
          // withdraw it.
          if (cycle?.isPaid()) end('user_closed');
          else prepareState = 'prepare_close';
        },
        resume: () => {
          prepareState = 'none';
        },
        redeem: () => {
          if (!cycle?.canLeave()) throw new Refusal(40300100, 'this investment is in another state by now');
          cycle.redeem();
          end('redeem_closed');
        },
        adjust_params: ({ conf: changed }) => {
          // Rules that aren't in the request keep their values. The running round is unaffected,
          // since `conf` is read when the next offer is chosen.
          if (isItem(changed)) conf = { ...conf, ...changed };
        },
        invest: ({ amount, client_order_id }) => {
          // A missing or unreadable amount counts as 0 and is rejected as too low.
          const more = readMoney(amount) ?? 0n;
          if (more < leastMore) throw tooLittle(leastMore);
          // It joins with the next investment.
          desk.move('investment', 'in', more, currency);
          invested += more;
          note('transfer_in', currency, more, { client_order_id });
        },
      },
      lists: { trades: () => ({ list: trades.toReversed() }) },
    };
  },
};
