import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { recordOf } from '../../exchange/bots/bot';
import { pairIn } from '../../exchange/core';
import { textOf } from '../../exchange/money';
import { pageOf } from '../../exchange/pages';
import { type Asked, authenticatedRoute, once } from '../../exchange/services/authenticatedRoute';
import { loanProductOf, loanProducts, modeRules, structuredLoan } from './lendingKind';

/** The newest first: those that have been collected, or all others. */
const listOf =
  (isOver: boolean) =>
  ({ exchange, userId, query }: Asked) => {
    const loans = exchange.holdings
      .of(userId)
      .filter(({ kind, status }) => kind === structuredLoan && (status !== 'open') === isOver);
    const { results, next_page_token } = pageOf(loans.toReversed(), query);
    return { records: results.map(recordOf), next_token: next_page_token ?? '' };
  };

const find = ({ exchange, userId, query }: Asked) => {
  const holding = exchange.holdings.find(userId, query.order_id);
  if (holding.kind !== structuredLoan) throw new Refusal(-1, 'unknown order');
  return recordOf(holding);
};

const withPrice = ({ exchange }: Asked, product: (typeof loanProducts)[number]) => ({
  ...product,
  price: textOf(exchange.priceOf(pairIn(exchange, product.base, product.quote))),
});

const act = (action: string) => (asked: Asked) =>
  once(asked, { action }, () => {
    const { exchange, userId, body } = asked;
    exchange.holdings.act(userId, body.order_id, action, {});
    return { order_id: String(body.order_id) };
  });

/** Dollars that are lent on coins. */
export const lendingService: Service = {
  hosts: ['FM_HOST'],
  register: (app, world) => {
    const get = (path: string, answer: (asked: Asked) => unknown) =>
      app.get(`/structured_lend/${path}/`, authenticatedRoute(world, answer));
    get('application', () => ({ status: 'ACCEPTED' }));
    get('coins', () => ({ coins: [...new Set(loanProducts.map(({ base }) => base))] }));
    get('products', (asked) => ({
      products: loanProducts
        .filter(({ base }) => base === asked.query.base)
        .map((product) => withPrice(asked, product)),
      mode_rules: modeRules,
    }));
    get('product', (asked) => withPrice(asked, loanProductOf(asked.query.product_id)));
    get('invest/seq_number', ({ exchange }) => ({ seq_number: exchange.createId() }));
    get('invest', find);
    get('invest/records', listOf(false));
    get('invest/paids', listOf(true));
    const post = (path: string, answer: (asked: Asked) => unknown) =>
      app.post(`/structured_lend/${path}`, authenticatedRoute(world, answer));
    post('invest/', (asked) =>
      once(asked, { action: 'invest' }, () => {
        const { exchange, userId, body } = asked;
        return { order_id: exchange.holdings.create(userId, structuredLoan.type, body).id };
      }),
    );
    post('invest/close', act('close'));
    post('invest/collect/', act('collect'));
    post('invest/manual_repay/', act('manual_repay'));
  },
};
