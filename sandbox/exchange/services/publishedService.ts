/*
 * Answers requests about bots that their owners have shared: their record, performance, activity
 * feed and the rankings of their copies. The public handlers find the bot through `published` and
 * build the reply from its history and from the copies that `madeLike` returns. Copying takes two
 * requests: `describeAction` only returns a method, path and payload, and `copy`, which listens on
 * that path, creates the bot for the signed-in user. Amounts are calculated as bigint `Money` and
 * become text for the reply.
 */
import { Refusal } from '../../account/Refusal';
import { servicesFor } from '../../core/service';
import { isItem, type Item } from '../../market/wire';
import type { Holding } from '../bots/bot';
import { overviewOf } from '../bots/botChart';
import { readBot } from '../bots/botRecords';
import type { Exchange } from '../exchange';
import { requestLike } from '../kinds/copy/copyBot';
import { type Money, money, over, readMoney, sumOf, textOf } from '../money';
import { pageOf } from '../pages';
import { sharedTypeOf, shownToOthers } from './copyService';
import { type Asked, forAnybody, forTrader, once, type Question } from './forTrader';

const day = 86_400_000;
/**
 * Sums all entries of `history.invested`, whereas the feed shows only the first of them as the
 * amount a bot began with.
 */
const investedIn = ({ history }: Holding): Money => sumOf(history.invested, ({ amount }) => amount);

/** A bot that its owner has published, as everybody may see it. */
const publishedToWire = ({ holdings }: Exchange, holding: Holding) => {
  const { id, pair, names, createTime, userId, share } = holding;
  // The flag, the count and the total below all come from this one list, so they agree. Two copies
  // with 100 and 250 invested give true, 2 and an amount of 350.
  const copies = holdings.madeLike(id);
  return {
    hm_order_id: id,
    hm_order_type: sharedTypeOf(holding),
    user_id: userId,
    nickname: share?.settings.nickname,
    bot_name: names.bot_name,
    investment_token: pair.quote,
    base_list: share?.coins?.map(({ base }) => base) ?? [pair.base],
    order_param_option: { investment_ratio: share?.coins },
    // Who only takes over settings owes nobody a share.
    share_ratio: share?.isLead ? share.settings.share_ratio : '0',
    order_create_time: createTime,
    precision: 2,
    is_copy_trade: copies.length > 0,
    invest_num: copies.length,
    invest_num_amount: textOf(sumOf(copies, investedIn)),
    signal_expired_at: 0,
    status: holding.status === 'open' ? 'open' : 'close',
  };
};

/**
 * The query wins if both contain an id. `??` falls back to the body only if the id is missing from
 * the query, not if it is empty.
 */
const published = ({ exchange, query, body }: Question) =>
  exchange.holdings.shared(query.hm_order_id ?? body.hm_order_id);

/** What a lead trader runs now, and a copy can begin with. Each of them leads with one bot. */
const strategiesOf = (asked: Question) => {
  const { id, kind, pair, status, share, bot } = published(asked);
  const { trend, leverage } = bot.record() as Item;
  // The published bot is itself the only possible strategy, so the entry carries its own id. A
  // closed bot, or one whose share isn't marked as lead, gives an empty list.
  const about = { hm_order_id: id, hm_order_type: kind.type, base: pair.base, quote: pair.quote };
  return { list: status === 'open' && share?.isLead ? [{ ...about, ratio: '1', trend, leverage }] : [] };
};

/** What has happened to a published bot, the newest first. */
const feedOf = (asked: Question) => {
  const { exchange, query } = asked;
  const bot = published(asked);
  const { id, names, pair, createTime, closeTime, history, userId } = bot;
  // `by` is the owner unless a copy's user is passed. The id is built from bot, action and time
  // instead of a counter, so an entry keeps it when newer ones appear. `trading_bot_data` shows
  // the bot at the time of the request, not at the time of the event.
  const entry = (action: string, time: number, amount: string, by = userId) => ({
    feed_id: `${id}-${action}-${time}`,
    user_id: by,
    action,
    create_time: time,
    investment_amount: amount,
    investment_token: pair.quote,
    bot_name: names.bot_name,
    is_like: false,
    like_count: 0,
    comment_list: [],
    trading_bot_data: publishedToWire(exchange, bot),
  });
  // Withdrawals, transfers of other types and unfinished ones don't appear in the feed. The first
  // investment is taken from `history.invested` for the `create` entry instead.
  const added = history.transfers.filter(
    ({ type, direction, status }) => type === 'investment' && direction === 'in' && status === 'success',
  );
  // The entries are collected by kind and then sorted by time. The sort is stable, so entries with
  // the same time stay in the order in which they are listed here. Without a `closeTime`, there is
  // no `close` entry.
  const list = [
    entry('create', createTime, textOf(history.invested[0]?.amount ?? 0n)),
    ...added.map(({ create_time, amount }) => entry('invest_in', create_time, amount)),
    ...exchange.holdings
      .madeLike(id)
      .map((copy) =>
        entry('open', copy.createTime, textOf(copy.history.invested[0]?.amount ?? 0n), copy.userId),
      ),
    ...(closeTime ? [entry('close', closeTime, '0')] : []),
  ].toSorted((a, b) => b.create_time - a.create_time);
  // `total` counts the whole feed, not just the returned page.
  const { results, next_page_token } = pageOf(list, query);
  return { list: results, total: list.length, next_page_token };
};

/** The user's own bots that were made like a published one, the newest first. */
const ownCopies = ({ exchange, userId, query }: Asked) =>
  exchange.holdings
    .madeLike(query.hm_order_id ?? '')
    .filter((copy) => copy.userId === userId)
    .filter(({ id }) => !query.copy_trade_hm_order_id || id === query.copy_trade_hm_order_id)
    .toReversed()
    .map(exchange.holdings.toWire);

/**
 * Converts the text amounts of the overview to `Money`, so that callers can calculate and compare
 * them. A missing investment counts as 0, which `performanceOf` has to check before it divides.
 */
const gainOf = (exchange: Exchange, holding: Holding) => {
  const { total_profit, investment = '0' } = overviewOf(exchange, holding, {});
  return { profit: money(total_profit), invested: money(investment) };
};
const performanceOf = (asked: Question) => {
  const bot = published(asked);
  const { profit, invested } = gainOf(asked.exchange, bot);
  const rate = invested ? over(profit, invested) : 0n;
  // The time of a closed bot ends when it closed. At least one day is counted, so the return of a
  // bot that is six hours old is multiplied by 365 and not by 1460. The yearly rate is scaled
  // without compounding: 5 earned on 100 in 10 days is a rate of 0.05 and an `apr` of 0.05 * 365 /
  // 10 = 1.825.
  const days = Math.max(1, ((bot.closeTime || asked.exchange.events.now()) - bot.createTime) / day);
  return { apr: String((Number(textOf(rate)) * 365) / days), rota: textOf(rate), rota_usdt: textOf(rate) };
};
/** Who has put most into copies of a bot, or earned most with them. */
const rankingBy = (what: 'invested' | 'profit') => (asked: Question) => ({
  list: asked.exchange.holdings
    .madeLike(published(asked).id)
    .map((copy) => ({ copy, ...gainOf(asked.exchange, copy) }))
    .toSorted((a, b) => Number(b[what] - a[what]))
    .slice(0, Number(asked.query.limit) || 20)
    .map(({ copy, invested, profit }, i) => ({
      rank: i + 1,
      user_id: `${copy.userId.slice(0, 2)}****`,
      investment_amount: textOf(invested),
      profit: textOf(profit),
      investment_token: copy.pair.quote,
    })),
});

/** What else a copy may have of its own. */
const chosenByUser: ReadonlySet<string> = new Set([
  'leverage',
  'compound',
  'profit_stop_ratio',
  'loss_stop_ratio',
  'profit_stop_amount',
  'loss_stop_amount',
  'signal_param',
  'follow_type',
  'once_amount',
  'sub_order_ids',
]);
/**
 * Used both for the route of `copy` and in the reply of `describeAction`, so the request that is
 * described reaches the handler that carries it out.
 */
const open = '/order_action/open';
/** With which request a published bot is copied: the app sends it in its user's name. */
const describeAction = ({ exchange, body }: Question) => {
  const { action, copy_hm_order_id, hm_order_type, amount, ...wanted } = body;
  if (action !== 'open') throw new Refusal(-1, `the sandbox can't ${String(action)} a published bot`);
  const leader = exchange.holdings.shared(copy_hm_order_id);
  const { share, pair } = leader;
  const { quote } = pair;
  // A requested coin counts only if the share lists it. With SOL and ETH in `coins`, a request for
  // ETH gets ETH, while one for BTC falls back to the base of the leader's own pair.
  const base = share?.coins?.find((coin) => coin.base === wanted.base)?.base ?? pair.base;
  // Only the names in `chosenByUser` get through; other fields of the request are dropped.
  // Undefined values must go too, as they would overwrite the leader's settings when spread below.
  const chosen = Object.entries(wanted).filter(
    ([name, value]) => chosenByUser.has(name) && value !== undefined,
  );
  const sum = textOf(readMoney(amount) ?? 0n);
  // A copy of a lead trader needs only its sum, while any other copy takes over the leader's
  // settings through `requestLike`. The user's choices are spread after these, so they replace the
  // leader's values.
  const own = share?.isLead ? { quote_investment: sum } : { ...requestLike(leader, sum), base };
  const hm_order_data = { ...own, ...Object.fromEntries(chosen) };
  const payload = { hm_order_type, copy_from: leader.id, base, quote, hm_order_data };
  return { method: 'POST', path: open, payload };
};
const copy = (asked: Asked) =>
  once(asked, { action: 'copy published' }, () => {
    const { exchange, userId, body } = asked;
    const leader = exchange.holdings.shared(body.copy_from);
    // The type is derived from the leader, not from the `hm_order_type` of the request.
    const type = sharedTypeOf(leader);
    const { hm_order_data, ...about } = body;
    // The order of the spreads matters: the nested order data comes first, then the top-level
    // fields, which win over it. The name and `copy_type` come last, so a request can't change
    // them.
    const bot = exchange.holdings.create(userId, type, {
      ...(isItem(hm_order_data) && hm_order_data),
      ...about,
      bot_name: leader.names.bot_name,
      copy_type: 'copy_trade',
    });
    return { action_id: `action-${bot.id}`, hm_order_id: bot.id, hm_order_type: type };
  });

/** What everybody may see of published bots, and how they are copied. */
export const publishedServices = servicesFor({
  kolTApi: (app, world) => {
    // For handlers that don't need to know the user. Those that read `userId` take `Asked` and are
    // registered with `forTrader`.
    const get = (path: string, answer: (asked: Question) => unknown) =>
      app.get(path, forAnybody(world, answer));
    app.get(
      '/copy_trade_list',
      forTrader(world, (asked) => ({ results: ownCopies(asked) })),
    );
    app.get('/copy_trade_list_v2', forTrader(world, ownCopies));
    // Open to anybody because it creates nothing; the request it describes goes to the next route,
    // which needs a trader.
    app.post('/order_action', forAnybody(world, describeAction));
    app.post(open, forTrader(world, copy));
    get('/trading_bot/detail', (asked) => shownToOthers(asked.exchange, published(asked)));
    get('/trading_bot/overview', performanceOf);
    get('/trading_bot/opening_sub_order_list', strategiesOf);
    // Each name is both the end of the path and the list that `readBot` is asked for.
    for (const list of ['history_chart', 'paired_exchange_orders', 'operation_list'])
      get(`/trading_bot/${list}`, (asked) => readBot(asked.exchange, published(asked), list, asked.query));
    get('/copy_trade_investment_ranking', rankingBy('invested'));
    get('/copy_trade_profit_ranking', rankingBy('profit'));
    // Nobody has locked money in a bot here.
    get('/eb_lock_fund/list', () => []);
  },
  kolFApi: (app, world) => {
    const get = (path: string, answer: (asked: Question) => unknown) =>
      app.get(path, forAnybody(world, answer));
    get('/order_feed_list/trading_bot_order', (asked) => publishedToWire(asked.exchange, published(asked)));
    get('/order_feed_list', feedOf);
    // What leaders do is told at once, and nobody discusses it.
    get('/order_discuss_list', () => ({ list: [], total: 0, next_page_token: null }));
    app.get(
      '/order_feed_wait_list',
      forTrader(world, () => ({ list: [] })),
    );
  },
});
