import { Refusal } from '../../../account/Refusal';
import { personToWire } from '../../../community/people';
import { servicesFor } from '../../../core/service';
import { day } from '../../../core/spans';
import { isItem, type Item, itemsOf } from '../../../market/wire';
import { type Holding, investedIn, recordOf } from '../../bots/bot';
import { chartOf, overviewOf } from '../../bots/botChart';
import { readBot } from '../../bots/botRecords';
import { copyOf, followingOf, hidesParameters, withoutCoins } from '../../bots/copies';
import type { Exchange } from '../../exchange';
import { ratioOf } from '../../kinds/copy/copyBot';
import { money, readMoney, sumOf, textOf } from '../../money';
import { pageOf } from '../../pages';
import {
  type Asked,
  authenticatedRoute,
  once,
  optionalAuthRoute,
  publicRoute,
  type Question,
} from '../authenticatedRoute';
import { shownToOthers } from './copyService';

/** What a bot trades, or its copies. */
const coinsOf = (holding: Holding): unknown[] => {
  const { kind, pair, share } = holding;
  const held = kind.type === 'smart_rebalance' ? itemsOf(recordOf(holding).portfolio) : [pair];
  return (share?.coins ?? held).map(({ base }) => base);
};

/** How a bot is called to which its owner has given no name. */
const plainNameOf = ({ base, quote }: Holding['pair'], coins: readonly unknown[]) => {
  if (coins.length > 1) return coins.join(', ');
  const isTurnedRound = base === 'USDT.PERP';
  return isTurnedRound ? `${quote}/USDT` : `${base.replace('.PERP', '')}/${quote}`;
};

/** A bot that its owner has published, as everybody may see it. */
export const publishedToWire = (
  { exchange, userId: reader }: Pick<Question, 'exchange' | 'userId'>,
  holding: Holding,
) => {
  const { id, kind, pair, names, createTime, userId, share } = holding;
  const copies = exchange.holdings.followersOf(id);
  const coins = coinsOf(holding);
  return {
    hm_order_id: id,
    hm_order_type: kind.type,
    user_id: userId,
    bot_name: names.bot_name ?? plainNameOf(pair, coins),
    investment_token: pair.quote,
    base_list: coins,
    order_param_option: { investment_ratio: share?.coins },
    order_create_time: createTime,
    precision: 2,
    is_copy_trade: copies.some((copy) => copy.userId === reader && copy.status === 'open'),
    invest_num: copies.length,
    invest_num_amount: textOf(sumOf(copies, investedIn)),
    signal_expired_at: 0,
    is_top: share?.isOnTop === true,
    is_hidden: share?.isHidden === true,
  };
};

/** Who copies a bot has not asked to be known for it. */
export const masked = (userId: string) => `${userId.slice(0, 2)}****`;

const published = ({ exchange, query, body }: Question) =>
  exchange.holdings.shared(query.hm_order_id ?? body.hm_order_id);

/** What a lead trader runs now, and a copy can begin with. */
const strategiesOf = (asked: Question) => {
  const strategies = published(asked).parts.filter(({ status }) => status === 'open');
  return {
    list: strategies.map((strategy) => {
      const { trend, leverage } = recordOf(strategy);
      const { id, kind, pair } = strategy;
      return {
        hm_order_id: id,
        hm_order_type: kind.type,
        base: pair.base,
        quote: pair.quote,
        ratio: textOf(ratioOf(strategy)),
        trend,
        leverage,
      };
    }),
  };
};

/** What everybody may read of a published bot, and whether that tells where it buys and sells. */
const publicLists: Record<string, { tellsPrices: boolean }> = {
  history_chart: { tellsPrices: false },
  daily_profit: { tellsPrices: false },
  daily_profit_detail: { tellsPrices: true },
  signal_history: { tellsPrices: false },
  paired_exchange_orders: { tellsPrices: true },
};
const publicList = (list: string) => (asked: Question) => {
  const bot = published(asked);
  const isSilent = publicLists[list]?.tellsPrices && hidesParameters(bot);
  const { next_page_token: page_token = asked.query.page_token, ...query } = asked.query;
  return readBot(
    asked.exchange,
    isSilent ? { ...bot, history: { ...bot.history, trades: [] } } : bot,
    list,
    page_token === undefined ? query : { ...query, page_token },
  );
};

/** The log of a basket tells its rebalances, that of all others what their leader has changed. */
const loggedOf = ({ bot, changes }: Holding, hidesSettings: boolean): { time: unknown; payload: Item }[] => {
  const page = bot.lists?.rebalance_records?.({ limit: 'Infinity' });
  if (isItem(page))
    return itemsOf(page.results).map(({ detail, adjust_investment_amount, ...record }) => ({
      time: record.create_time,
      payload: {
        ...record,
        amount: adjust_investment_amount ?? '0',
        nominal_amount: '0',
        portfolio: hidesSettings ? [] : detail,
      },
    }));
  return changes.toReversed().map(({ time, action, body }) => {
    // Prices of some kinds travel as a list without a name.
    const { client_order_id: _id, unique_id: _own, ...params } = Array.isArray(body) ? { list: body } : body;
    return { time, payload: { action, ...(hidesSettings ? withoutCoins(params) : params) } };
  });
};

/** What its leader has changed: how, only where that isn't hidden. */
const operationsOf = (asked: Question) => {
  const bot = published(asked);
  const { results, next_page_token } = pageOf(loggedOf(bot, hidesParameters(bot)), asked.query);
  return {
    list: results.map(({ time, payload }) => ({ timestamp: time, hm_order_type: bot.kind.type, payload })),
    next_page_token,
  };
};

/** The user's own bots that were made like a published one, the newest first. */
const ownCopies = ({ exchange, userId, query }: Asked) =>
  exchange.holdings
    .followersOf(query.hm_order_id ?? '')
    .filter((copy) => copy.userId === userId)
    .filter(({ id }) => !query.copy_trade_hm_order_id || id === query.copy_trade_hm_order_id)
    .toReversed()
    .map(exchange.holdings.toWire);

/** What one has gained, and with how much. */
const gainOf = (exchange: Exchange, holding: Holding) => {
  const { total_profit, investment = '0' } = overviewOf(exchange, holding, {});
  return { profit: money(total_profit), invested: money(investment) };
};

type ChartPoint = ReturnType<typeof chartOf>[number];
type Chart = Pick<ChartPoint, 'investment' | 'extra_margin' | 'total_profit' | 'quote_price'>[];

/** What a bot has gained of its investment over a chart, and the most that it had lost from a peak: 0.05 is 5 %. */
export const returnsOf = (chart: Chart, gainedBefore = Number(chart[0]?.total_profit)) => {
  const [first, last] = [chart[0], chart.at(-1)];
  const gained = Number(last?.total_profit) - gainedBefore;
  const rate = gained / (Number(last?.investment) + Number(last?.extra_margin) || 1);
  // Money that is put in or taken out is no gain and no loss.
  let [value, peak, drawdown] = [1, 1, 0];
  for (const [i, { investment, extra_margin, total_profit }] of chart.entries()) {
    const before = Number(chart[i - 1]?.total_profit ?? total_profit);
    const atWork = Number(investment) + Number(extra_margin) + before;
    if (atWork > 0) value *= 1 + (Number(total_profit) - before) / atWork;
    peak = Math.max(peak, value);
    drawdown = Math.max(drawdown, 1 - value / peak);
  }
  // Money that is worth more dollars than before has gained those, too.
  const inDollars = ((1 + rate) * Number(last?.quote_price)) / Number(first?.quote_price) - 1;
  return { rate: rate.toFixed(6), drawdown: drawdown.toFixed(6), inDollars: inDollars.toFixed(6) };
};

const periods = { seven_day: '7', thirty_day: '30', half_year: '180' };
const dollars: ReadonlySet<string> = new Set(['USDT', 'USDC']);

const performanceOf = (asked: Question) => {
  const { exchange } = asked;
  const bot = published(asked);
  const { kind, pair, createTime, closeTime } = bot;
  const chart = chartOf(exchange, bot, {});
  const whole = returnsOf(chart, 0);
  const isInCoins = ['gridV4', 'grid_v5'].includes(kind.type) && !dollars.has(pair.quote);
  const parts = Object.entries(periods).map(([name, period]) => {
    const { rate, drawdown, inDollars } = returnsOf(chartOf(exchange, bot, { period }));
    return {
      [`${name}_ror`]: rate,
      [`${name}_mdd`]: drawdown,
      ...(isInCoins && { [`${name}_ror_usdt`]: inDollars }),
    };
  });
  const years = Math.max(1, ((closeTime || exchange.events.now()) - createTime) / day) / 365;
  const rate = Number(whole.rate);
  return {
    // What is lost can't be lost again.
    apr: (rate < 0 ? Math.max(0, 1 + rate) ** (1 / years) - 1 : rate / years).toFixed(6),
    rota: whole.rate,
    mdd: whole.drawdown,
    total_income: chart.at(-1)?.total_profit,
    ...(isInCoins && { rota_usdt: whole.inDollars }),
    ...Object.assign({}, ...parts),
  };
};

/** Who has put most into copies of a bot, or earned most with them. */
const rankingBy = (what: 'invested' | 'profit') => (asked: Question) => ({
  list: asked.exchange.holdings
    .followersOf(published(asked).id)
    .map((copy) => ({ copy, ...gainOf(asked.exchange, copy) }))
    .toSorted((a, b) => Number(b[what] - a[what]))
    .slice(0, Number(asked.query.limit) || 20)
    .map(({ copy, invested, profit }, i) => ({
      rank: i + 1,
      user_id: masked(copy.userId),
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
/** What is left of something that can be sold out. */
const roomOf = ({ holdings }: Exchange, { id, kind: { most } }: Holding): Item => {
  if (most === undefined) return {};
  const copies = holdings.followersOf(id).filter(({ status }) => status === 'open');
  const left = most - sumOf(copies, investedIn);
  return { invest_max: textOf(left > 0n ? left : 0n) };
};

const [open, investIn] = ['/order_action/open', '/order_action/invest_in'];
/** With which request a published bot is copied: the app sends it in its user's name. */
const describeAction = ({ exchange, body }: Question) => {
  const { action, copy_hm_order_id, hm_order_type, amount, ...wanted } = body;
  // Of a plan that runs, which need not be published.
  if (action === 'invest_in')
    return { method: 'POST', path: investIn, payload: { hm_order_id: copy_hm_order_id, amount } };
  if (action !== 'open') throw new Refusal(-1, `the sandbox can't ${String(action)} a published bot`);
  const leader = exchange.holdings.shared(copy_hm_order_id);
  const chosen = Object.entries(wanted).filter(
    ([name, value]) => chosenByUser.has(name) && value !== undefined,
  );
  const request = copyOf(leader, textOf(readMoney(amount) ?? 0n));
  // Refuses one that has ended, where its leader wants that.
  followingOf(request, () => leader);
  const { copy_from, copy_type, quote, base: first, ...own } = request;
  const base = leader.share?.coins?.find((coin) => coin.base === wanted.base)?.base ?? first;
  const room = roomOf(exchange, leader);
  const hm_order_data = { ...own, base, quote, ...room, ...Object.fromEntries(chosen) };
  const payload = { hm_order_type, copy_from, copy_type, base, quote, hm_order_data };
  return { method: 'POST', path: open, payload };
};
const copy = (asked: Asked) =>
  once(asked, { action: 'copy published' }, () => {
    const { exchange, userId, body } = asked;
    const leader = exchange.holdings.shared(body.copy_from);
    const { type } = leader.kind;
    const { hm_order_data, ...about } = body;
    const bot = exchange.holdings.create(userId, type, {
      ...(isItem(hm_order_data) && hm_order_data),
      ...about,
      copy_type: 'copy_trade',
    });
    return { action_id: `action-${bot.id}`, hm_order_id: bot.id, hm_order_type: type };
  });

/** A plan buys once more. */
const buyOnce = (asked: Asked) =>
  once(asked, { action: 'invest in' }, () => {
    const { exchange, userId, body } = asked;
    const { hm_order_id, amount } = body;
    const done = exchange.holdings.act(userId, hm_order_id, 'transfer', { direction: 'in', amount });
    return { action_id: isItem(done) && done.transfer_id, hm_order_id };
  });
const states: Record<string, string> = { success: 'finished', error: 'failed' };
const purchaseOf = ({ exchange, userId, query }: Asked) => {
  const { transfers } = exchange.holdings.find(userId, query.hm_order_id).history;
  const transfer = transfers.find(({ transfer_id }) => transfer_id === query.action_id);
  if (!transfer) throw new Refusal(-1, 'unknown action');
  return { status: states[transfer.status] ?? 'running' };
};

/** Grids that hold their money for long, and what they have earned last. */
const lockFunds = ({ exchange }: Question) =>
  exchange.holdings
    .allShared()
    .filter(
      ({ request, status, share }) => request.cate_type === 'eb' && status === 'open' && !share?.isHidden,
    )
    .map((holding) => {
      const { id, kind, pair, names, share, createTime, history } = holding;
      const { profit, invested } = gainOf(exchange, holding);
      return {
        hm_order_id: id,
        hm_order_type: kind.type,
        base: pair.base,
        quote: pair.quote,
        bot_name: names.bot_name,
        nickname: share?.settings.nickname,
        order_create_time: createTime,
        investment_token: pair.quote,
        investment_amount: textOf(invested),
        total_profit: textOf(profit),
        rota: returnsOf(chartOf(exchange, holding, {}), 0).rate,
        copy_count: exchange.holdings.followersOf(id).length,
        latest_profits: history.earned
          .slice(-10)
          .toReversed()
          .map(({ time, amount }) => ({ time, profit: textOf(amount) })),
      };
    });

/** What everybody may see of published bots, and how they are copied. */
export const publishedServices = servicesFor({
  kolTApi: (app, world) => {
    const get = (path: string, answer: (asked: Question) => unknown) =>
      app.get(path, publicRoute(world, answer));
    app.get(
      '/copy_trade_list',
      authenticatedRoute(world, (asked) => ({ results: ownCopies(asked) })),
    );
    app.get('/copy_trade_list_v2', authenticatedRoute(world, ownCopies));
    app.post('/order_action', publicRoute(world, describeAction));
    app.post(open, authenticatedRoute(world, copy));
    app.post(investIn, authenticatedRoute(world, buyOnce));
    app.get('/enhanced_aip/transfer_info', authenticatedRoute(world, purchaseOf));
    get('/trading_bot/detail', (asked) => shownToOthers(asked.exchange, published(asked)));
    get('/trading_bot/overview', performanceOf);
    get('/trading_bot/opening_sub_order_list', strategiesOf);
    for (const list of Object.keys(publicLists)) get(`/trading_bot/${list}`, publicList(list));
    get('/trading_bot/operation_list', operationsOf);
    get('/copy_trade_investment_ranking', rankingBy('invested'));
    get('/copy_trade_profit_ranking', rankingBy('profit'));
    get('/eb_lock_fund/list', lockFunds);
  },
  kolFApi: (app, world) => {
    app.get(
      '/order_feed_list/trading_bot_order',
      optionalAuthRoute(world, (asked) => {
        const bot = published(asked);
        const { head_path } = personToWire(world, bot.userId);
        return { ...publishedToWire(asked, bot), ...(head_path && { head_path }) };
      }),
    );
  },
});
