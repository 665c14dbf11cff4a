// Simulates the services for single coins in a user's wallet.

import { ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import { formatMoney } from '../../exchange/money';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { conversionsOf, convertSmall, smallBalancesOf } from './conversions';
import { changeCostPrice, changesOf, costPriceOf, pricedJournalOf } from './costPrices';
import { answerQuestionnaire, frozenDetail, frozenOf, questionnaireOf } from './frozen';
import { businessTypes, pageOf } from './journal';
import { reportFile, reportOf, requestReport } from './reports';

/**
 * Returns plain data without an envelope. Unusable input is reported by throwing, as `find` in
 * frozen.ts does with a `RejectedRequestError`.
 */
type Handler = (context: RequestContext) => unknown;

/**
 * GET routes by path. Filters run before `pageOf`, so `limit` counts only entries that match, and
 * a page token is an index into the filtered list.
 */
const readRoutes: Record<string, Handler> = {
  '/coin/journal': ({ world, exchange, userId, query }) =>
    pageOf(pricedJournalOf(world, exchange, userId, query), query),
  // The user's corrections of a cost price, which is the average price at which a coin was bought.
  '/coin/journal/change_list': ({ world, userId, query }) =>
    pageOf(
      changesOf(world, userId, query.coin).filter(
        ({ create_time }) => create_time >= Number(query.start_time ?? 0),
      ),
      query,
    ),
  '/coin/journal/change_status': ({ world, userId, query }) => ({
    // The newest correction comes first.
    status: changesOf(world, userId, query.coin)[0]?.status ?? '',
  }),
  '/coin/journal/overview': ({ world, exchange, userId, query: { coin = '' } }) => ({
    coin,
    cost_price: costPriceOf(world, exchange, userId, coin),
  }),
  '/coin/journal/overviews': ({ world, exchange, userId, query: { coins = '' } }) => ({
    list: coins
      .split(',')
      .filter(Boolean)
      .map((coin) => ({ coin, cost_price: costPriceOf(world, exchange, userId, coin) })),
  }),

  '/frozen/list': ({ world, userId, query }) => {
    // `pageOf` calls its results `list` and `page_token`, while this route answers with `records`
    // and `next_page`. The client sends `next_page` back as `page_token`; it is an empty string
    // when there is no further page.
    const { list, page_token } = pageOf(frozenOf(world, userId), query);
    return { records: list, next_page: page_token };
  },
  '/frozen/detail': ({ world, userId, query }) => frozenDetail(world, userId, query.id),
  '/frozen/questionnaire': ({ world, userId, query }) => questionnaireOf(world, userId, query.id),

  '/convert/records': (context) => pageOf(conversionsOf(context), context.query),
  '/convert/small_balances': (context) => ({
    list: smallBalancesOf(context, context.query.target).map(({ coin, amount, worth, received }) => ({
      coin,
      amount: formatMoney(amount),
      value_in_usdt: formatMoney(worth),
      received: formatMoney(received),
    })),
  }),
};

/**
 * POST routes by path. `/convert/small_balances` is in both tables: reading it lists what could be
 * converted, posting to it converts. `convertSmall` stands here directly because it takes the
 * whole context.
 */
const changeRoutes: Record<string, Handler> = {
  '/coin/journal/change': ({ world, exchange, userId, body }) =>
    changeCostPrice(world, exchange, userId, body),
  '/frozen/questionnaire/submit': ({ world, exchange, userId, body }) =>
    answerQuestionnaire(world, exchange, userId, body),
  '/convert/small_balances': convertSmall,
};

/**
 * Histories, cost prices and conversions of single coins, and coins that the exchange has frozen until the user explains their
 * origin.
 */
const coinService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    // A new entry in one of the tables is enough to add a route. The same path may be in both,
    // because they are registered for different HTTP methods.
    for (const [path, handler] of Object.entries(readRoutes))
      app.get(path, authenticatedRoute(world, handler));
    for (const [path, handler] of Object.entries(changeRoutes))
      app.post(path, authenticatedRoute(world, handler));
  },
};

/**
 * The types are the same for everybody, so this route needs no user and wraps its answer with `ok`
 * itself.
 */
const businessTypeService: Service = {
  hosts: ['publicApiHost'],
  register: (app) => {
    app.get('/coin/biz_type_enum', () => ok(businessTypes));
  },
};

const reportService: Service = {
  hosts: ['balanceApiHost'],
  register: (app, world) => {
    app.get(
      '/export_transaction/record/',
      authenticatedRoute(world, ({ userId }) => reportOf(world, userId)),
    );
    // The inner route is built anew for each request and called at once with it, because
    // `requestReport` needs the protocol and host under which this very request arrived.
    app.post('/export_transaction/apply/', (request) =>
      authenticatedRoute(world, ({ exchange, userId, body }) =>
        requestReport(world, exchange, userId, `${request.protocol}://${request.host}`, body),
      )(request),
    );
  },
};

/** Downloads of reports, which browsers open by their links. */
const reportFileService: Service = {
  hosts: ['webHost'],
  register: (app, world) => {
    app.get<{ Params: { name: string } }>('/reports/:name', ({ params }, reply) => {
      const file = reportFile(world, params.name);
      // The file goes out as bare CSV, without the envelope of the other services. If `reportFile`
      // returns nothing, or an empty text, the answer is a 404 without a body.
      return file ? reply.type('text/csv').send(file) : reply.code(404).send();
    });
  },
};

/** Payments of the exchange to a user. */
const grantService: Service = {
  hosts: ['balanceApiHost'],
  register: (app, world) => {
    // Read straight from the ledger, so nothing has to be stored for it. Only grants to the spot
    // account count: for user 7, one to `7/spot` is listed, one to another account of theirs
    // isn't. The list keeps the ledger's order and isn't cut into pages, unlike the coin journal,
    // which starts with the newest entry.
    app.get(
      '/transfer/record/',
      authenticatedRoute(world, ({ exchange, userId }) => ({
        list: exchange.ledger.journal
          .filter(({ why, to }) => why === 'grant' && to === `${userId}/spot`)
          .map(({ time, coin, amount, of }) => ({
            coin,
            amount: formatMoney(amount),
            create_time: time,
            status: 'COMPLETED',
            // For grants, `of` contains their type instead of an id.
            payment_type: of,
          })),
      })),
    );
  },
};

/**
 * `reportService` and `grantService` both name `balanceApiHost`, so a path added to one should not
 * repeat a path of the other.
 */
export const assetServices: Service[] = [
  coinService,
  businessTypeService,
  reportService,
  reportFileService,
  grantService,
];
