/*
 * Keeps one stage of lent funds per user and world, and decides from it whether a futures position
 * may be opened with that money. `stageLoanFor` is the gate: it matches the request's
 * `investment_from` to the stage, then compares the wanted investment with funds plus gains minus
 * what open positions use. Gains are not stored but worked out again from the user's holdings, so
 * the limit and the reported `total_pnl` rest on the same sum. `beginStage` has to run first, as a
 * prop request without a stage is rejected and the route then answers an empty object.
 */
import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { World } from '../../../core/service';
import type { Item } from '../../../market/wire';
import { oncePerWorld } from '../../../user/oncePerWorld';
import type { Holding } from '../../bots/bot';
import type { Loan } from '../../futures/loan';
import { demoCoin } from '../../futures/position';
import { formatMoney, type Money, multiply, parseMoney, sumOf } from '../../money';
import { authenticatedRoute, type RequestContext } from '../authenticatedRoute';
import { perpetualOf } from './futuresRequests';

/** Prop trading: the user trades with funds of the exchange. */
interface Stage {
  funds: Money;
  isReal: boolean;
  time: number;
}

const stagesIn = oncePerWorld(() => new Map<string, Stage>());
/**
 * A second call for the same user replaces the stage, so its new `time` restarts the count of
 * gains and used funds.
 */
export const beginStage = (world: World, userId: string, stage: Stage) => stagesIn(world).set(userId, stage);

const sourceOf = ({ isReal }: Stage) => `FUTURES_LITE_PROP_TRADING_${isReal ? 'REAL' : 'VIRTUAL'}`;
export const isPropTraded = ({ investment_from }: Item) =>
  String(investment_from).startsWith('FUTURES_LITE_PROP_TRADING_');

const tradedIn = ({ exchange, userId }: RequestContext, stage: Stage): Holding[] =>
  exchange.holdings.of(userId).filter(({ request, createTime }) => {
    // The source text only tells real from virtual, so the time check is what keeps positions of
    // an earlier stage of the same kind out of the sums.
    return request.investment_from === sourceOf(stage) && createTime >= stage.time;
  });

/** Profit of a position so far, at the latest price. */
const gainOf = ({ exchange }: RequestContext, { ledgerAccount, bot, last, status }: Holding): Money => {
  const record: Item = { ...(last ?? bot.record()) };
  const [amount, invest] = [parseMoney(record.quote_amount) ?? 0n, parseMoney(record.quote_invest) ?? 0n];
  // Only open positions add an unrealized part. With 100 invested, an amount of 90 and a size of 2
  // entered at 50, a price of 60 gives 90 - 100 + 20 = 10.
  const open = status === 'open' ? exchange.positions.heldBy(ledgerAccount) : [];
  return (
    amount - invest + sumOf(open, ({ pair, size, entry }) => multiply(exchange.priceOf(pair) - entry, size))
  );
};
const totalGainOf = (context: RequestContext, stage: Stage) =>
  sumOf(tradedIn(context, stage), (holding) => gainOf(context, holding));

/** The loan for a position that is paid by a stage. Undefined for positions with the user's own money. */
export const stageLoanFor = (context: RequestContext, request: Item): Loan | undefined => {
  if (!isPropTraded(request)) return undefined;
  const stage = stagesIn(context.world).get(context.userId);
  const pair = perpetualOf(context, `${String(request.base)}/${String(request.quote)}`);
  const isTraded = stage?.isReal ? pair.tags.includes('prop_trading') : pair.quote === demoCoin;
  if (!stage || request.investment_from !== sourceOf(stage) || !isTraded)
    throw new RejectedRequestError(-1, 'no stage for this position');
  const running = tradedIn(context, stage).filter(({ status }) => status === 'open');
  const used = sumOf(running, ({ request: { quote_invest } }) => parseMoney(quote_invest) ?? 0n);
  const amount = parseMoney(request.quote_invest) ?? 0n;
  // Gains of ended positions count too, but only open ones use funds. With funds of 1000, a total
  // gain of -50 and 300 in use, up to 650 passes.
  if (request.reverse_margin || amount > stage.funds + totalGainOf(context, stage) - used)
    throw new RejectedRequestError(-2010, 'insufficient balance');
  return { coin: pair.quote, amount, isAllBack: true };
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
            tracking: { total_pnl: formatMoney(totalGainOf(context, stage)) },
          }
        : {};
    }),
  );
};
