// Simulates the service for bots on several exchanges.

import type { FastifyInstance } from 'fastify';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { ok } from '../../core/envelope';
import { servicesFor, type World } from '../../core/service';
import { marketRecords } from '../../market/catalogue/marketRecords';
import { spotRowsOf } from '../balances/spotRows';
import { futuresLedgerAccount } from '../futures/position';
import { highestLeverageOf, tiersOf } from '../futures/tiers';
import { lendingOf } from '../kinds/spotGrid/loanGrid';
import { formatMoney } from '../money';
import {
  authenticatedRoute,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from './authenticatedRoute';
import { feesOf } from './fees';

/** Trading on other exchanges is not supported. */
const rejectTrade = ({ body }: RequestContext) => {
  throw new RejectedRequestError(-1, `the sandbox does not trade on ${String(body.exchange)}`);
};

/** The next funding of a futures pair. The request can also name the spot pair of the same coin. */
const fundingOf = ({ exchange: { market, events } }: PublicRequestContext, name: string) => {
  const pair = market.find(name.includes('.PERP') ? name : name.replace('/', '.PERP/'));
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  const { nextRate, nextTime } = market.funding(pair, events.now());
  return { symbol: pair.symbol, rate: String(nextRate), time: nextTime };
};

/** Older routes for what the wallet service does now. */
const registerOlderWallet = (app: FastifyInstance, world: World) => {
  const post = (path: string, handler: (context: RequestContext) => unknown) =>
    app.post(`/broker/${path}`, authenticatedRoute(world, handler));
  post('merge_balance', ({ exchange, userId }) =>
    Object.fromEntries(
      spotRowsOf(exchange.ledger, userId).map(({ coin, assets, frozen }) => [
        coin,
        { total: assets, frozen },
      ]),
    ),
  );
  // Deposits and withdrawals.
  post('fill_fetch_record', ({ exchange: { movements }, userId, body }) =>
    movements
      .of(userId)
      .filter(
        ({ type, entry }) => (!body.type || type === body.type) && (!body.coin || entry.coin === body.coin),
      )
      .filter(({ time }) => time >= Number(body.start_time ?? 0))
      .map((movement) => ({ ...movements.toWire(movement), fee: formatMoney(movement.fee) })),
  );
  post('withdraw', () => {
    throw new RejectedRequestError(
      -3003,
      'TAPI_WALLET_WITHDRAW_CLOSED: coins leave through the wallet service',
    );
  });
};

/**
 * Routes of bots for several exchanges, with fee rates, funding rates and leverage. They return the data of this exchange,
 * whichever one `:exchange` names.
 */
export const outsideMarketServices = servicesFor({
  TRADE_RPC_HOST: (app, world) => {
    registerOlderWallet(app, world);
    app.post(
      '/trades/fetch_markets',
      publicRoute(world, ({ exchange: { market, events } }) => marketRecords(market, events.now(), ['spot'])),
    );
    app.post(
      '/trades/fetch_open_orders',
      authenticatedRoute(world, () => []),
    );
    for (const path of ['create_order', 'cancel_order'])
      app.post(`/trades/${path}`, authenticatedRoute(world, rejectTrade));
    // The fee rates are the same for all futures pairs, so ".PERP" stands for any of them.
    app.post(
      '/futures/get_swap_fee',
      authenticatedRoute(world, () => feesOf('.PERP')),
    );
  },
  publicApiHost: (app, world) => {
    const fees = authenticatedRoute(world, ({ query: { symbol = '' } }) => [{ symbol, ...feesOf(symbol) }]);
    app.get('/sapi/v1/fee_rate/', fees);
    app.get('/:exchange/spot/private/fee_rate/', fees);
    app.get(
      '/:exchange/swap/public/last_funding_rate/',
      publicRoute(world, (context) => {
        const { symbol, rate, time } = fundingOf(context, context.query.symbol ?? '');
        return [{ symbol, last_funding_rate: rate, next_funding_time: time }];
      }),
    );
    app.get(
      '/:exchange/swap/private/balance/',
      authenticatedRoute(world, ({ exchange, userId }) => ({
        currencies: Object.fromEntries(
          exchange.ledger.coinsOf(futuresLedgerAccount(userId)).map(([coin, amount]) => {
            const free = exchange.positions.availableOf(userId, coin);
            const used = formatMoney(amount - free);
            return [`${coin}.PERP`, { free: formatMoney(free), used, total: formatMoney(amount) }];
          }),
        ),
      })),
    );
  },
  TRADE_HOST: (app, world) => {
    app.get(
      '/order/funding_rate',
      authenticatedRoute(world, (context) => {
        const { rate, time } = fundingOf(context, `${context.query.base}/${context.query.quote}`);
        return { funding_rate: rate, time };
      }),
    );
  },
  tradingBotApiHost: (app, { market }) => {
    // `ok` adds the envelope, which `publicRoute` and `authenticatedRoute` add by themselves.
    app.get('/leverage_grid/pair_config', () => ok(lendingOf(market.pairs)));
  },
  rebateHost: (app, world) => {
    app.get(
      '/user_fee',
      authenticatedRoute(world, ({ query: { pair = '' } }) => {
        const { maker, taker } = feesOf(pair);
        return { pair, maker_fee_rate: maker, taker_fee_rate: taker };
      }),
    );
  },
  CONFIG_HOST: (app, { market }) => {
    // A static file, so there is no envelope around the data.
    app.get('/leverage_configs.json', () => ({
      binance: {
        leverage_levels: market.pairs
          .filter(({ kind }) => kind === 'perpetual')
          .map((pair) => {
            const tiers = tiersOf(pair);
            return {
              symbols: [pair.symbol.replace('.PERP/', '_')],
              max_leverage: highestLeverageOf(pair),
              max_position_levels: tiers.map(({ highestLeverage, maxValue }) => ({
                leverage: highestLeverage,
                value: Number(formatMoney(maxValue)),
              })),
              maintenance_margin_levels: tiers.map(({ rate, deduction }, i) => ({
                // Lower limit of the tier. The values above are upper limits.
                value: Number(formatMoney(tiers[i - 1]?.maxValue ?? 0n)),
                ratio: Number(formatMoney(rate)),
                // Deducted from the maintenance margin.
                calc_n: Number(formatMoney(deduction)),
              })),
            };
          }),
      },
    }));
  },
});
