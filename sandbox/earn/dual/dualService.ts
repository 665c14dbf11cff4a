/*
 * Answers the requests about manual, automatic and trial dual investments, and serves short
 * descriptions of the strategies. Small factories such as `invest`, `act` and `orderOf` take a
 * kind of holding and return the handler for a route, so the three kinds share their logic.
 * Handlers that read turn offers into wire objects or holdings into records. Handlers that change
 * something run inside `once`, and leave the work to `exchange.holdings`. Nothing is stored here:
 * whether a first investment or a trial is still possible is worked out from the user's holdings
 * at each request.
 */
import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { type Holding, type Kind, recordOf } from '../../exchange/bots/bot';
import { pairIn } from '../../exchange/core';
import { least, readMoney, textOf } from '../../exchange/money';
import { pageOf } from '../../exchange/pages';
import { type Asked, forAnybody, forTrader, once, type Question } from '../../exchange/services/forTrader';
import type { Item } from '../../market/wire';
import { dualAutoBot, leastMore, mostMore } from './dualAutoKind';
import { cannot, dualInvestment, firstBoost } from './dualKind';
import { dualTrial, trialFund } from './dualTrial';
import { allOffers, type DualOffer, dualBases, offersOf, offerToWire } from './dualProducts';

type Query = Question['query'];
const day = 86_400_000;

/**
 * `isOver` splits holdings in two: false selects those with the status "open", true those with any
 * other status. The result is in the reverse order of `holdings.of`.
 */
const holdingsOf = ({ exchange, userId }: Asked, kinds: Kind[], isOver: boolean) =>
  exchange.holdings
    .of(userId)
    .filter(({ kind, status }) => kinds.includes(kind) && (status !== 'open') === isOver)
    .toReversed();
/**
 * The client sends `next_token` back as `page_token`. An empty text stands for "no token" in both
 * directions, so the null of `pageOf` must be converted here.
 */
const pageIn = (rows: Item[], { page_token, limit }: Item) => {
  const { results, next_page_token } = pageOf(rows, {
    page_token: String(page_token ?? ''),
    limit: Number(limit),
  });
  return { records: results, has_more: next_page_token !== null, next_token: next_page_token ?? '' };
};

/**
 * Merges query and body because both GET and POST routes use this handler. If both contain the
 * same field, the body wins.
 */
const ordersOf = (isOver: boolean, kinds: Kind[]) => (asked: Asked) =>
  pageIn(holdingsOf(asked, kinds, isOver).map(recordOf), { ...asked.query, ...asked.body });
const structuredOf = (isOver: boolean) => (asked: Asked) =>
  pageIn(
    holdingsOf(asked, [dualInvestment, dualAutoBot], isOver).map((holding) => {
      const data = recordOf(holding);
      // Tells the client how to read `data`, since this list mixes manual investments and bots,
      // whose records differ.
      const actual_type = holding.kind === dualInvestment ? 'dual_manual' : 'dual_auto';
      return { actual_type, cate_type: data.cate_type ?? null, data };
    }),
    asked.body,
  );

/**
 * Refuses an order of another kind, even if it belongs to the user. Trials are the exception: they
 * also pass as manual investments, because `dual/invest/records` lists both, and the client then
 * uses the same routes for their details and payout. The reverse isn't allowed.
 */
const find = (asked: Asked, kind: Kind, id: unknown): Holding => {
  const holding = asked.exchange.holdings.find(asked.userId, id);
  if (holding.kind !== kind && !(kind === dualInvestment && holding.kind === dualTrial))
    throw new Refusal(-1, 'unknown order');
  return holding;
};

const wire = ({ exchange }: Question, offers: DualOffer[]) =>
  offers.map((offer) => offerToWire(offer, exchange.events.now()));
const offered = (question: Question) => allOffers(question.exchange, question.exchange.events.now());

/** The products of a pair and a side, within the limits that a query names. */
const search = (question: Question, query: Query | Item = question.query) => {
  const { base, dual_type, start_time, timespan, min_strike, max_strike, product_id } = query;
  // The time window applies to the end of a product, not to its start, and includes both limits.
  // With `start_time` 1000 and `timespan` 500, products that expire from 1000 to 1500 match.
  // Without `timespan`, there is no upper limit.
  const from = Number(start_time) || 0;
  const to = timespan ? from + Number(timespan) : Infinity;
  // An undefined limit is skipped by the filter below, so a query can name one limit, both or
  // neither.
  const [lowest, highest] = [readMoney(min_strike), readMoney(max_strike)];
  return {
    products: wire(
      question,
      offered(question).filter(
        (offer) =>
          (!base || offer.base === base) &&
          (!dual_type || offer.type === dual_type) &&
          (!product_id || offer.product_id === product_id) &&
          offer.expireTime >= from &&
          offer.expireTime <= to &&
          (lowest === undefined || offer.strike >= lowest) &&
          (highest === undefined || offer.strike <= highest),
      ),
    ),
  };
};

/** For a price, or a distance from today's, that the user has in mind: the best rate first. */
const select = (question: Question) => {
  const { exchange, query } = question;
  const { base, dual_type, strike, bound_min, target_min, longest_period } = query;
  const isBase = dual_type === 'DUAL_BASE';
  const price = Number(textOf(exchange.priceOf(pairIn(exchange, base, 'USDT'))));
  // An explicit strike price takes precedence over a distance. At a price of 100 and a `bound_min`
  // of 0.02, the limit is 102 for selling the base coin and 98 for buying it. Products at the
  // limit or further from the price remain.
  const limit = strike ? Number(strike) : price * (1 + (isBase ? 1 : -1) * Number(bound_min ?? 0));
  const now = exchange.events.now();
  // Annual yield as a fraction. `base_profit` covers the whole term, so it is scaled by the
  // remaining time: 0.002 with a ratio of 1 and two days left gives 0.002 × 365 / 2 = 0.365.
  // `target_min` is compared with this number.
  const rate = (product: ReturnType<typeof offerToWire>) =>
    (Number(product.base_profit) * Number(product.profit_cos_ratio) * 365 * day) /
    (product.expire_time - now);
  // Applies the filters of `search` to the same query first, including coin and side.
  const { products } = search(question);
  return {
    products: products
      .filter((product) => (isBase ? Number(product.strike) >= limit : Number(product.strike) <= limit))
      .filter((product) => !longest_period || product.expire_time - now <= Number(longest_period) * day)
      .filter((product) => rate(product) >= Number(target_min ?? 0))
      .toSorted((a, b) => rate(b) - rate(a)),
  };
};

/**
 * The order matters: `shown` numbers the sides by their position here, starting at 1.
 */
const sides = dualBases.flatMap((base) =>
  (['DUAL_BASE', 'DUAL_CURRENCY'] as const).map((dual_type) => ({
    base,
    quote: 'USDXO',
    currency: 'USDT',
    dual_type,
  })),
);
/** For each side the products whose strike price is neither too near nor too far, the shortest first. */
const popular = (question: Question, count: number) =>
  sides.map((side) => ({
    side,
    products: wire(
      question,
      offersOf(question.exchange, side.base, question.exchange.events.now())
        .filter(({ type, distance }) => type === side.dual_type && distance === 0.025)
        .slice(0, count),
    ),
  }));
const groups = (question: Question) => ({
  groups: popular(question, 10).map(({ side, products }) => ({ ...side, smart_list: products })),
  show_return: true,
});
const hotTable = (question: Question) =>
  popular(question, 3).map(({ side, products }) => ({ ...side, products }));
const shown = () => ({ list: sides.map((side, place) => ({ ...side, sort: place + 1 })) });

/**
 * Counts investments that have settled but wait for the user to collect them. They are still
 * "open" until then, hence the false.
 */
const unpaid = (asked: Asked) => {
  const waiting = holdingsOf(asked, [dualInvestment, dualTrial], false)
    .map(recordOf)
    .filter(({ settlement_state }) => settlement_state === 'SETTLED');
  // Finds investments that were paid out in the other coin: a DUAL_BASE order with a
  // `currency_settlement` above zero has sold its coin.
  const paidIn = (from: string, coin: 'base' | 'currency') =>
    waiting.filter(
      ({ dual_type, [`${coin}_settlement`]: amount }) => dual_type === from && Number(amount) > 0,
    ).length;
  const dual_currency_count = paidIn('DUAL_BASE', 'currency');
  const dual_base_count = paidIn('DUAL_CURRENCY', 'base');
  // The rest was paid back in the invested coin. With five waiting, two sold and one bought,
  // `dual_count` is 2. An order has one `dual_type`, so it can't be subtracted twice.
  return {
    dual_currency_count,
    dual_base_count,
    dual_count: waiting.length - dual_currency_count - dual_base_count,
  };
};

/** Nobody's first investment is their second. */
const isFirst = ({ exchange, userId }: Asked) =>
  !exchange.holdings.of(userId).some(({ kind }) => kind === dualInvestment || kind === dualAutoBot);
/**
 * A trial doesn't use up this offer, because `isFirst` looks for manual investments and bots only.
 * The client gets `firstBoost` as `extra`, and `invest` recognizes its `activity_type`.
 */
const firstProducts = (asked: Asked) => ({
  products: isFirst(asked)
    ? wire(
        asked,
        offered(asked).filter(({ distance, base }) => distance === 0.025 && base !== 'SOL'),
      )
        .slice(0, 6)
        .map((product) => ({ ...product, extra: firstBoost }))
    : [],
});

/** What money is lent for, once. */
const trialProducts = (asked: Asked) => ({
  products: hasTried(asked)
    ? []
    : search(asked, { ...asked.query, dual_type: 'DUAL_CURRENCY' }).products.map((product) => ({
        ...product,
        extra: trialFund,
      })),
});
/**
 * Ended trials count too. The product list and `invest` both ask this function, so they agree on
 * who can still get a trial.
 */
const hasTried = ({ exchange, userId }: Asked) =>
  exchange.holdings.of(userId).some(({ kind }) => kind === dualTrial);

const invest = (kind: Kind) => (asked: Asked) =>
  once(asked, { kind: kind.type }, () => {
    const { exchange, userId, body } = asked;
    // Checked again here, because a request can name the activity without having been offered it,
    // or after another investment was made.
    if (body.activity_type === firstBoost.activity_type && !isFirst(asked))
      throw new Refusal(40300100, 'this was for a first investment');
    if (kind === dualTrial && hasTried(asked)) throw new Refusal(40300100, 'this money is lent once');
    try {
      const { id } = exchange.holdings.create(userId, kind.type, body);
      // The name of the id depends on the kind. `act`, `orderOf` and `listOf` accept either name.
      return kind === dualAutoBot ? { hm_order_id: id } : { client_dual_id: id };
    } catch (error) {
      // Only this code is translated, and its message is kept. Other errors pass through
      // unchanged.
      if (error instanceof Refusal && error.code === -2010) throw new Refusal(50020299, error.message);
      throw error;
    }
  });

/** Does something to an order, once. */
const act = (kind: Kind, action: string) => (asked: Asked) =>
  once(asked, { action }, () => {
    const { exchange, userId, body } = asked;
    // `find` comes first so that a route can't act on an order of the wrong kind: `holdings.act`
    // isn't told which kind is expected.
    const { id } = find(asked, kind, body.client_dual_id ?? body.hm_order_id);
    return exchange.holdings.act(userId, id, action, body);
  });

/** What can be added to a bot. */
const checkInvestIn = (asked: Asked) => {
  const { exchange, userId, body } = asked;
  const { currency } = recordOf(find(asked, dualAutoBot, body.hm_order_id));
  // The free spot balance caps what can be added, unless `mostMore` is lower.
  const most = exchange.ledger.balance(`${userId}/spot`, String(currency));
  return { min_amount: textOf(leastMore), max_amount: textOf(least(most, mostMore)) };
};

const orderOf = (kind: Kind) => (asked: Asked) =>
  recordOf(find(asked, kind, asked.query.client_dual_id ?? asked.query.hm_order_id));
const listOf = (kind: Kind, name: string) => (asked: Asked) => {
  const { client_dual_id, hm_order_id } = asked.query;
  // `name` must be a key of the kind's `lists`, such as `redemption` in `dualInvestment`. If there
  // is no such list, the answer is undefined.
  return find(asked, kind, client_dual_id ?? hm_order_id).bot.lists?.[name]?.(asked.query);
};
const origins = (asked: Asked) => {
  const order = orderOf(dualAutoBot)(asked);
  const { hold_base_amount, hold_currency_amount } = order;
  return { list: [order], total_static: { hold_base_amount, hold_currency_amount } };
};
const autoConfig = () => ({
  support_coins: dualBases.map((base) => ({ base, quote: 'USDXO', currencies: ['USDT'] })),
});

/** A bot that its owner lets others copy. */
const shared = ({ exchange, query }: Asked) => recordOf(exchange.holdings.shared(query.name));

const priceOf = (question: Question) => {
  // Ids that aren't offered at the moment are left out of the answer instead of being refused.
  const ids = String(question.query.product_ids).split(',');
  return {
    prices: wire(
      question,
      offered(question).filter(({ product_id }) => ids.includes(product_id)),
    ),
  };
};

/** Dual investments, and the bots that make one after the other. */
export const dualService: Service = {
  hosts: ['FM_HOST', 'FMHostV2'],
  register: (app, world) => {
    const get = (path: string, answer: (asked: Asked) => unknown) =>
      app.get(`/${path}/`, forTrader(world, answer));
    const post = (path: string, answer: (asked: Asked) => unknown) =>
      app.post(`/${path}/`, forTrader(world, answer));
    get('dual/static/group', groups);
    get('dual/show/group', shown);
    // Registered without the helper `get`, because `hotTable` needs no user.
    app.get('/dual/show/hot_table/', forAnybody(world, hotTable));
    get('dual/products', search);
    get('dual/products/search', search);
    get('dual/products/select', select);
    get('dual/products/price', priceOf);
    get('dual/activity/first_pro_list', firstProducts);
    get('dual/activity/products', trialProducts);
    post('dual/activity/invest', invest(dualTrial));
    post('dual/activity/end', act(dualTrial, 'collect'));
    get('dual/activity/paids', ordersOf(true, [dualTrial]));

    get('dual/management/permission', () => ({ status: 'ACCEPTED' }));
    get('dual/management/entrust/permission', () => ({ status: 'ACCEPTED' }));
    // The exchange manages none.
    for (const path of ['products', 'records', 'entrust/products', 'entrust/records'])
      get(`dual/management/${path}`, () => ({ products: [], records: [] }));

    post('dual/invest', invest(dualInvestment));
    post('dual/invest/collect', act(dualInvestment, 'collect'));
    get('dual/invest/info', orderOf(dualInvestment));
    get('dual/invest/records', ordersOf(false, [dualInvestment, dualTrial]));
    // Leaves out trials, which `dual/activity/paids` lists, although the list of open investments
    // above includes them.
    post('dual/invest/paids', ordersOf(true, [dualInvestment]));
    post('structured/invest/records', structuredOf(false));
    post('structured/invest/paids', structuredOf(true));
    get('dual/unpaid_records', unpaid);
    get('dual/redeem/info', listOf(dualInvestment, 'redemption'));
    post('dual/redeem', act(dualInvestment, 'redeem'));

    get('dual_auto/config', autoConfig);
    post('dual_auto/invest', invest(dualAutoBot));
    get('dual_auto/order', orderOf(dualAutoBot));
    get('dual_auto/origin_order', orderOf(dualAutoBot));
    get('dual_auto/origin_orders', origins);
    get('dual_auto/trades', listOf(dualAutoBot, 'trades'));
    post('dual_auto/close', act(dualAutoBot, 'cancel'));
    // Despite its path, this doesn't run the action `cancel`, which belongs to `dual_auto/close`,
    // but `resume`.
    post('dual_auto/close/cancel', act(dualAutoBot, 'resume'));
    post('dual_auto/redeem', act(dualAutoBot, 'redeem'));
    post('dual_auto/params', act(dualAutoBot, 'adjust_params'));
    post('dual_auto/note', act(dualAutoBot, 'note'));
    get('dual_auto/share', shared);
    // Money joins a bot at once.
    post('dual_auto/transfer/cancel', cannot);
    post('dual_auto/invest/invest_in_check', checkInvestIn);
    post('dual_auto/invest/invest_in', act(dualAutoBot, 'invest'));
  },
};

/**
 * Each key is also the name of a served file: `buy_the_dip_base` is found at
 * `/buy_the_dip_base.json`, so renaming a key moves its route.
 */
const strategies = {
  buy_the_dip_base: 'Buys the coin when its price has fallen to yours, and earns interest until then.',
  buy_the_dip_pro1:
    'Buys the coin when its price has fallen to yours. Until then it invests again by itself.',
  covered_gain_base: 'Sells your coin when its price has risen to yours, and earns interest until then.',
  covered_gain_pro1:
    'Sells your coin when its price has risen to yours. Until then it invests again by itself.',
  dual_buy_sell_config_v2: 'Buys low and sells high, again and again, and earns interest in between.',
  dual_buy_sell_bb_config: 'Exchanges one coin for the other at your prices, and earns interest in between.',
};

/** What the forms of these bots say, by language. */
export const dualFileService: Service = {
  hosts: ['CONFIG_HOST'],
  register: (app) => {
    for (const [name, note] of Object.entries(strategies))
      app.get(`/${name}.json`, () => ({ en: { notes: [note] } }));
  },
};
