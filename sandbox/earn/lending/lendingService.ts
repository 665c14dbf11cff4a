// Simulates the service for loans.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { recordOf } from '../../exchange/bots/bot';
import { requirePair } from '../../exchange/core';
import { formatMoney } from '../../exchange/money';
import { pageOf } from '../../exchange/pages';
import {
  authenticatedRoute,
  idempotent,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import { loanProductOf, loanProducts, modeRules, structuredLoan } from './lendingKind';

/** Collected loans, or all others, the newest first. */
const listOf =
  (isOver: boolean) =>
  ({ exchange, userId, query }: RequestContext) => {
    const loans = exchange.holdings
      .of(userId)
      .filter(({ kind, status }) => kind === structuredLoan && (status !== 'open') === isOver);
    const { results, next_page_token } = pageOf(loans.toReversed(), query);
    return { records: results.map(recordOf), next_token: next_page_token ?? '' };
  };

const find = ({ exchange, userId, query }: RequestContext) => {
  const holding = exchange.holdings.find(userId, query.order_id);
  if (holding.kind !== structuredLoan) throw new RejectedRequestError(-1, 'unknown order');
  return recordOf(holding);
};

const withPrice = ({ exchange }: RequestContext, product: (typeof loanProducts)[number]) => ({
  ...product,
  price: formatMoney(exchange.priceOf(requirePair(exchange, product.base, product.quote))),
});

const act = (action: string) => (context: RequestContext) =>
  idempotent(context, { action }, () => {
    const { exchange, userId, body } = context;
    exchange.holdings.act(userId, body.order_id, action, {});
    return { order_id: String(body.order_id) };
  });

/** USDT loans with coins as collateral. */
export const lendingService: Service = {
  hosts: ['FM_HOST'],
  register: (app, world) => {
    // Paths end with a slash where the app sends one, so `post` doesn't add it.
    const get = (path: string, handler: (context: RequestContext) => unknown) =>
      app.get(`/structured_lend/${path}/`, authenticatedRoute(world, handler));
    // Whether the user may take out loans.
    get('application', () => ({ status: 'ACCEPTED' }));
    get('coins', () => ({ coins: [...new Set(loanProducts.map(({ base }) => base))] }));
    get('products', (context) => ({
      products: loanProducts
        .filter(({ base }) => base === context.query.base)
        .map((product) => withPrice(context, product)),
      mode_rules: modeRules,
    }));
    get('product', (context) => withPrice(context, loanProductOf(context.query.product_id)));
    // The app requests this id before each new loan, and sends it with the loan.
    get('invest/seq_number', ({ exchange }) => ({ seq_number: exchange.createId() }));
    get('invest', find);
    get('invest/records', listOf(false));
    get('invest/paids', listOf(true));
    const post = (path: string, handler: (context: RequestContext) => unknown) =>
      app.post(`/structured_lend/${path}`, authenticatedRoute(world, handler));
    post('invest/', (context) =>
      idempotent(context, { action: 'invest' }, () => {
        const { exchange, userId, body } = context;
        return { order_id: exchange.holdings.create(userId, structuredLoan.type, body).id };
      }),
    );
    // `close` repays a loan early, `manual_repay` an overdue one. `collect` then returns what is left of the collateral.
    post('invest/close', act('close'));
    post('invest/collect/', act('collect'));
    post('invest/manual_repay/', act('manual_repay'));
  },
};
