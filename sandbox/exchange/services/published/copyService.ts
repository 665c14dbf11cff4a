// Simulates the service for copying bots.

import { servicesFor } from '../../../core/service';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { backTestGrid } from '../../advice';
import { botsOf } from '../../balances/balanceValues';
import { type Holding, investedIn } from '../../bots/bot';
import { copyOf } from '../../bots/copies';
import { hidesSettingsFromOthers, withoutParametersAndCoins } from '../../bots/hiddenSettings';
import type { Exchange } from '../../exchange';
import { formatMoney, parseMoney } from '../../money';
import { pageOf } from '../../pages';
import {
  authenticatedRoute,
  idempotent,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from '../authenticatedRoute';
import { listOf } from '../botService';

/** Record of a shared bot in lists, with its profit so far. */
const toPoolRecord = (exchange: Exchange, holding: Holding) => {
  const { id, userId, kind, pair, names, share, createTime } = holding;
  // The bot's entry in the balances of its owner. Undefined if the bot has ended.
  const { row } = botsOf(exchange, userId).find((bot) => bot.row.hm_order_id === id) ?? {};
  const [profit, invested] = [Number(row?.profit ?? 0), Number(row?.investment_amount ?? 0)];
  return {
    bot_id: id,
    hm_order_id: id,
    hm_order_type: kind.type,
    base: pair.base,
    quote: pair.quote,
    exchange: pair.market,
    bot_name: names.bot_name,
    nickname: share?.settings.nickname,
    create_time: createTime,
    investment: row?.investment_amount,
    profit: row?.profit,
    profit_ratio: invested ? (profit / invested).toFixed(6) : '0',
    copy_count: exchange.holdings.followersOf(id).filter(({ status }) => status === 'open').length,
  };
};

/** The bots that all users can copy. */
const pool = ({ exchange, query }: PublicRequestContext) => {
  const { hm_order_type, exchange: market, base, quote } = query;
  return exchange.holdings
    .allShared()
    .filter(({ status, share }) => status === 'open' && share?.isListed)
    .filter(({ kind }) => !hm_order_type || kind.type === hm_order_type)
    .filter(({ pair }) => !market || pair.market === market)
    .filter(({ pair }) => (!base || pair.base === base) && (!quote || pair.quote === quote))
    .map((holding) => toPoolRecord(exchange, holding));
};

/** Copies a bot with the same investment as its leader, or with another one. */
const copy = (context: RequestContext) =>
  idempotent(context, { action: 'copy' }, () => {
    const { exchange, userId, body } = context;
    const leader = exchange.holdings.shared(body.bot_id);
    const invested = leader.history.invested.reduce((sum, { amount }) => sum + amount, 0n);
    const { type } = leader.kind;
    const { id, status } = exchange.holdings.create(userId, type, {
      ...copyOf(leader, formatMoney(parseMoney(body.quote_investment) ?? invested)),
      client_order_id: body.client_order_id,
    });
    return { status, hm_order_id: id, hm_order_type: type };
  });

/**
 * Actions of the leader since the copy started, which the copy's user is notified about. Copies that repeat them automatically,
 * by `bot.follow`, are only notified about money.
 */
const noticeOf = (leader: Holding, { createTime, bot, following }: Holding) => {
  const { changes, history, pair, closeTime } = leader;
  if (closeTime) {
    // Only notifies copies that were running at that time. Bots that just took over the leader's settings have no `following`.
    const continuesAlone = following !== undefined && closeTime >= createTime;
    return continuesAlone ? { close: { update_time: closeTime } } : {};
  }
  const adjustment = changes.findLast(({ action, time }) => action === 'adjust_params' && time >= createTime);
  const lastTransfer = (direction: 'in' | 'out') => {
    const transfer = history.transfers.findLast(
      (candidate) =>
        candidate.status === 'success' &&
        candidate.type === 'investment' &&
        candidate.direction === direction &&
        candidate.create_time >= createTime,
    );
    if (!transfer) return undefined;
    const { amount, create_time } = transfer;
    // The leader's total investment after this transfer.
    const investedUntilThen = history.invested.filter(({ time }) => time <= create_time);
    const total = investedUntilThen.reduce((sum, entry) => sum + entry.amount, 0n);
    return { amount, update_time: create_time, quote_investment: formatMoney(total) };
  };
  // `row` is the number of grids.
  const { top, bottom, row, grid_type, trend } = leader.bot.record() as JsonObject;
  return {
    ...(adjustment &&
      !bot.follow &&
      !hidesSettingsFromOthers(leader) && {
        adjust_params: {
          base: pair.base,
          quote: pair.quote,
          top,
          bottom,
          row,
          grid_type,
          trend,
          update_time: adjustment.time,
        },
      }),
    ...(lastTransfer('in') && { invest_in: lastTransfer('in') }),
    ...(lastTransfer('out') && { invest_out: lastTransfer('out') }),
  };
};

const notices = ({ exchange: { holdings }, userId, body }: RequestContext) => {
  const requestedIds = new Set(jsonObjectsIn(body.order_list).map(({ hm_order_id }) => String(hm_order_id)));
  return Object.fromEntries(
    holdings.of(userId).flatMap((holding) => {
      // For copies, `copy_from` is the id of the leader's bot.
      const leader = holdings.sharedBy(holding.names.copy_from);
      const isRequested = leader && holding.status === 'open' && requestedIds.has(holding.id);
      const notice = isRequested ? noticeOf(leader, holding) : {};
      return Object.keys(notice).length ? [[holding.id, notice]] : [];
    }),
  );
};

/** Record of a bot for other users, without private fields and hidden settings. */
export const toPublicRecord = ({ holdings }: Exchange, holding: Holding) => {
  const { hm_order_data, client_order_id: _id, ...order } = holdings.toWire(holding);
  const { received_share_profit: _received, ...data } = hm_order_data;
  const { nickname, share_ratio } = holding.share?.settings ?? {};
  return {
    ...order,
    note: undefined,
    close_note: undefined,
    customize_name: undefined,
    hm_order_data: {
      ...(hidesSettingsFromOthers(holding)
        ? { ...withoutParametersAndCoins(data), parameter_hidden: true }
        : data),
      client_order_id: undefined,
      kol_nickname: nickname,
      share_ratio,
    },
  };
};

/** Profit of the user's bots of one type, by coin. The total only counts profits in USDT. */
const gridProfits = (context: RequestContext) => {
  const rows = listOf({ ...context, query: { hm_order_type: context.query.type ?? '' } }).map(
    ({ id, pair, history }) => ({
      hm_order_id: id,
      base: pair.base,
      quote: pair.quote,
      profit: history.earned.reduce((sum, { amount }) => sum + amount, 0n),
    }),
  );
  const profitByCoin = new Map<string, bigint>();
  for (const { quote, profit } of rows) profitByCoin.set(quote, (profitByCoin.get(quote) ?? 0n) + profit);
  return {
    total_profit: formatMoney(profitByCoin.get('USDT') ?? 0n),
    total_currencies: [...profitByCoin].map(([currency, profit]) => ({
      currency,
      profit: formatMoney(profit),
    })),
    profit_data: rows.map((row) => ({ ...row, profit: formatMoney(row.profit) })),
  };
};

/** Copies of one of the user's bots. */
const followers = ({ exchange, userId, params, query }: RequestContext) => {
  const { id } = exchange.holdings.find(userId, params.id);
  const runningCopies = exchange.holdings.followersOf(id).filter(({ status }) => status === 'open');
  const copies = runningCopies.map((holding) => {
    const { profit, create_time } = toPoolRecord(exchange, holding);
    const investment = formatMoney(investedIn(holding));
    return { investment, profit, create_time, user_id: `${holding.userId.slice(0, 2)}****` };
  });
  return { ...pageOf(copies, query), total: copies.length };
};

/** Profit shares that copies have paid to the leader of a bot, the newest first. */
const sharedProfits = ({ exchange, userId, params, query }: RequestContext) => {
  const { id } = exchange.holdings.find(userId, params.id);
  // `why` is the type of a journal entry, and `of` the bot to which it belongs.
  const sharePayments = exchange.ledger.journal.filter(({ why, of }) => why === 'profit_share' && of === id);
  return pageOf(
    sharePayments
      .toReversed()
      .map(({ time, amount }) => ({ create_time: time, amount: formatMoney(amount) })),
    query,
  );
};

/** Shared bots and their copies. */
export const copyServices = servicesFor({
  TRADE_HOST: (app, world) => {
    app.get('/pool/bots', publicRoute(world, pool));
    app.get(
      '/pool/my_bots',
      authenticatedRoute(world, (context) =>
        listOf({ ...context, query: { ...context.query, status: 'running' } }).map((holding) =>
          toPoolRecord(context.exchange, holding),
        ),
      ),
    );
    app.post('/pool/copy_bot', authenticatedRoute(world, copy));
    app.get('/order/grid_profits', authenticatedRoute(world, gridProfits));
    app.get(
      '/order/statistic/bots',
      publicRoute(world, (context) =>
        pool(context).map(({ hm_order_type, profit_ratio, copy_count }) => ({
          hm_order_type,
          profit_ratio,
          copy_count,
        })),
      ),
    );
  },
  tradingBotApiHost: (app, world) => {
    app.get(
      '/gridV4/:id/backtesting/',
      authenticatedRoute(world, ({ exchange: { holdings, market, events }, userId, params }) => {
        const { pair, request } = holdings.find(userId, params.id);
        const [top, bottom, row] = [Number(request.top), Number(request.bottom), Number(request.row)];
        return { backtesting: backTestGrid(market, pair, events.now(), { top, bottom, row }) };
      }),
    );
    app.get('/:type/:id/followers/', authenticatedRoute(world, followers));
    for (const list of ['share_settled_profits', 'period_shared_profit_records'])
      app.get(`/:type/:id/${list}/`, authenticatedRoute(world, sharedProfits));
  },
  kolTApi: (app, world) => {
    app.post('/order_notification_list', authenticatedRoute(world, notices));
  },
});
