// Simulates trading with the exchange's funds.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import type { Holding, Loan } from '../exchange/bots/bot';
import { demoCoin } from '../exchange/futures/position';
import { formatMoney, type Money, multiply, parseMoney, sumOf } from '../exchange/money';
import { authenticatedRoute, type RequestContext } from '../exchange/services/authenticatedRoute';
import type { JsonObject } from '../market/wire';
import { perpetualOf } from './futuresRequests';

/**
 * Funds of the exchange with which a user can open one-click positions ("prop trading"). Users get a stage by collecting a coupon.
 * A new one replaces the last.
 */
interface Stage {
  funds: Money;
  /** The user trades with USDT, otherwise with demo money. */
  isReal: boolean;
  /** Start of the stage. Earlier positions don't count. */
  time: number;
}

const stagesIn = oncePerWorld(() => new Map<string, Stage>());
export const beginStage = (world: World, userId: string, stage: Stage) => stagesIn(world).set(userId, stage);

const sourceOf = ({ isReal }: Stage) => `FUTURES_LITE_PROP_TRADING_${isReal ? 'REAL' : 'VIRTUAL'}`;
export const isPropTraded = ({ investment_from }: JsonObject) =>
  String(investment_from).startsWith('FUTURES_LITE_PROP_TRADING_');

const positionsOfStage = ({ exchange, userId }: RequestContext, stage: Stage): Holding[] =>
  exchange.holdings.of(userId).filter(({ request, createTime }) => {
    return request.investment_from === sourceOf(stage) && createTime >= stage.time;
  });

/** Profit of a position so far, at the latest price. */
const profitOf = (
  { exchange }: RequestContext,
  { ledgerAccount, bot, finalRecord, status }: Holding,
): Money => {
  const record: JsonObject = { ...(finalRecord ?? bot.record()) };
  // `quote_amount` is the balance of the position, without the unrealized profit.
  const [balance, investment] = [
    parseMoney(record.quote_amount) ?? 0n,
    parseMoney(record.quote_invest) ?? 0n,
  ];
  const openPositions = status === 'open' ? exchange.positions.heldBy(ledgerAccount) : [];
  return (
    balance -
    investment +
    sumOf(openPositions, ({ pair, size, entry }) => multiply(exchange.priceOf(pair) - entry, size))
  );
};
const totalProfitOf = (context: RequestContext, stage: Stage) =>
  sumOf(positionsOfStage(context, stage), (holding) => profitOf(context, holding));

/** The loan for a position that is paid by a stage. Undefined for positions with the user's own money. */
export const stageLoanFor = (context: RequestContext, request: JsonObject): Loan | undefined => {
  if (!isPropTraded(request)) return undefined;
  const stage = stagesIn(context.world).get(context.userId);
  const pair = perpetualOf(context, `${String(request.base)}/${String(request.quote)}`);
  const isPairAllowed = stage?.isReal ? pair.tags.includes('prop_trading') : pair.quote === demoCoin;
  if (!stage || request.investment_from !== sourceOf(stage) || !isPairAllowed)
    throw new RejectedRequestError(-1, 'no stage for this position');
  const runningPositions = positionsOfStage(context, stage).filter(({ status }) => status === 'open');
  const usedFunds = sumOf(
    runningPositions,
    ({ request: { quote_invest } }) => parseMoney(quote_invest) ?? 0n,
  );
  const amount = parseMoney(request.quote_invest) ?? 0n;
  // `reverse_margin` is an additional reserve, which a stage doesn't pay.
  if (request.reverse_margin || amount > stage.funds + totalProfitOf(context, stage) - usedFunds)
    throw new RejectedRequestError(-2010, 'insufficient balance');
  // With `isProfitForExchange`, the profit also goes to the exchange at the end.
  return { coin: pair.quote, amount, isProfitForExchange: true };
};

export const registerPropTrading = (app: FastifyInstance, world: World) => {
  app.get(
    '/futures_lite/prop_trading',
    authenticatedRoute(world, (context) => {
      const stage = stagesIn(world).get(context.userId);
      return stage
        ? {
            type: stage.isReal ? 'multi_rich_real' : 'multi_rich_mock',
            stage: { stage_init_funds: formatMoney(stage.funds), create_time: stage.time },
            tracking: { total_pnl: formatMoney(totalProfitOf(context, stage)) },
          }
        : {};
    }),
  );
};
