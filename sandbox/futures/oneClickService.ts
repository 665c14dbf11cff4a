// Simulates the service for one-click positions.

import type { FastifyInstance } from 'fastify';
import type { World } from '../core/service';
import type { Holding } from '../exchange/bots/bot';
import { openWithLoan } from '../exchange/futures/loan';
import { maxPositionValueAt } from '../exchange/futures/tiers';
import { leverageOf } from '../exchange/kinds/leverage';
import { formatMoney, type Money, parseMoney, sumOf } from '../exchange/money';
import { authenticatedRoute, idempotent, type RequestContext } from '../exchange/services/authenticatedRoute';
import { create } from '../exchange/services/botService';
import { advisedSlippage } from '../exchange/services/fees';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../market/wire';
import { bonusFor, markBonusUsed } from '../rewards/bonuses/bonuses';
import { perpetualOf } from './futuresRequests';
import { isPropTraded, registerPropTrading, stageLoanFor } from './propTrading';

/** Bot type of one-click positions. */
const type = 'futures_lite';

/** Requests of futures bots contain the pair in a nested portfolio. Flattens them. */
const flattenRequest = ({ hm_order_data, ...request }: JsonObject): JsonObject => {
  const data = isJsonObject(hm_order_data) ? hm_order_data : {};
  const portfolio = data.portfolio ?? request.portfolio;
  const [leg] = jsonObjectsIn(portfolio);
  return { ...request, ...data, ...leg };
};

const oneClickPositionsOf = ({ exchange, userId }: RequestContext): Holding[] =>
  exchange.holdings.of(userId).filter(({ kind }) => kind.type === type);

/** Opens a position with the user's money, a bonus, or prop trading funds. */
const open = (context: RequestContext) =>
  idempotent(context, { type }, () => {
    const { exchange, userId, body } = context;
    const request = flattenRequest(body);
    const bonus = bonusFor(context, 'open_futures_lite', request);
    // Bonuses and prop trading funds are lent for the position.
    const loan = bonus ? { coin: 'USDT', amount: bonus.amount } : stageLoanFor(context, request);
    const start = () => exchange.holdings.create(userId, type, { ...request, is_bonus: bonus !== undefined });
    const { id, status } = loan ? openWithLoan(exchange, userId, loan, start) : start();
    if (bonus) markBonusUsed(context, bonus, id);
    return { status, hm_order_id: id };
  });

/**
 * Sums of running positions by pair, without prop trading. `total_amount` counts purchases as negative, so that adding
 * price × `net_qty` results in the unrealized profit.
 */
const statsOf = (context: RequestContext) => {
  const pairs = new Map<string, JsonObject[]>();
  for (const { status, pair, bot, request } of oneClickPositionsOf(context))
    if (status === 'open' && !isPropTraded(request))
      pairs.set(pair.symbol, [...(pairs.get(pair.symbol) ?? []), { ...request, ...bot.record() }]);
  return [...pairs].map(([symbol, records]) => {
    const [base, quote] = symbol.split('/');
    const totalOf = (...names: string[]): Money =>
      sumOf(records, (record) => {
        const [leg] = jsonObjectsIn(record.portfolio);
        return sumOf(names, (name) => parseMoney(leg?.[name] ?? record[name]) ?? 0n);
      });
    return {
      base,
      quote,
      // `qty_short` is negative.
      net_qty: formatMoney(totalOf('qty_long', 'qty_short')),
      // `amount_settle` removes the realized profit, so that only the cost of the open positions remains.
      total_amount: formatMoney(totalOf('amount_long', 'amount_short', 'amount_settle')),
      total_margin: formatMoney(totalOf('quote_amount')),
      total_invest: formatMoney(totalOf('quote_invest')),
      total_transfer: formatMoney(totalOf('transfer_in') - totalOf('transfer_out')),
      running_count: records.length,
      running_bonus_count: records.filter(({ is_bonus }) => is_bonus === true).length,
    };
  });
};

/** Routes of one-click positions, and for creating other futures bots with nested requests. */
export const registerPositionBots = (app: FastifyInstance, world: World) => {
  app.post(`/${type}/`, authenticatedRoute(world, open));
  for (const botType of ['futures_smart_trade', 'futures_martingale'])
    app.post(
      `/${botType}/`,
      authenticatedRoute(world, (context) =>
        create({ ...context, params: { type: botType }, body: flattenRequest(context.body) }),
      ),
    );

  app.get(
    `/${type}/trade_history`,
    authenticatedRoute(world, (context) => {
      const { base, quote, end_time = Infinity } = context.query;
      return {
        results: oneClickPositionsOf(context)
          .filter(({ pair }) => pair.base === base && pair.quote === quote)
          .flatMap(({ id, history }) => history.trades.map((trade) => ({ ...trade, hm_order_id: id })))
          .filter(({ time }) => time < Number(end_time))
          .map(({ id, hm_order_id, time, side, price, amount }) => ({
            id,
            hm_order_id,
            timestamp: time,
            side: side.toUpperCase(),
            price: formatMoney(price),
            amount: formatMoney(amount),
          })),
      };
    }),
  );
  app.get(
    `/${type}/position_limit`,
    authenticatedRoute(world, (context) => {
      const { base, quote } = context.query;
      const pair = perpetualOf(context, `${base}/${quote}`);
      const leverage = leverageOf(context.query, pair);
      const [maxNotional, maxInvestment] = [
        maxPositionValueAt(pair, leverage),
        maxPositionValueAt(pair, leverage) / BigInt(leverage),
      ];
      // The minimum doesn't depend on `quote_invest`, but `terms` rejects an investment below it.
      const { minInvestment } = context.exchange.holdings.terms('futures_lite', {
        base,
        quote,
        leverage,
        quote_invest: formatMoney(maxInvestment),
      });
      return {
        notional_limit: formatMoney(maxNotional),
        max_invest: formatMoney(maxInvestment),
        min_invest: formatMoney(minInvestment),
      };
    }),
  );
  app.get(
    `/${type}/recommend_slippage`,
    authenticatedRoute(world, () => ({ long_slippage: advisedSlippage, short_slippage: advisedSlippage })),
  );
  app.get(
    `/${type}/stats`,
    authenticatedRoute(world, (context) => ({ results: statsOf(context) })),
  );
  registerPropTrading(app, world);
};
