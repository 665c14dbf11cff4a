// Simulates the endpoints for managed products.

import { oncePerWorld } from '../../../core/oncePerWorld';
import type { Service } from '../../../core/service';
import { formatMoney } from '../../../exchange/money';
import { idempotent, type RequestContext } from '../../../exchange/services/authenticatedRoute';
import { isJsonObject, jsonObjectsIn } from '../../../market/wire';
import { dualManaged } from '../managed/managedKind';
import { managedProducts } from '../managed/managedProducts';
import { type DualRoutes, holdingsOf, pageIn } from './answers';

// Managed products: the exchange invests for the user. If they are entrusted, a third party does, and users can't redeem.

/** A user's investments in a managed product. `isOver` is false for running ones, and undefined for all. */
const investmentsOf = (context: RequestContext, productId: unknown, isOver?: boolean) =>
  holdingsOf(context, [dualManaged], isOver).filter(({ request }) => request.product_id === productId);

const productsOf = (isEntrusted: boolean) => (context: RequestContext) =>
  managedProducts
    .filter((product) => product.isEntrusted === isEntrusted)
    .map(({ product_id, base, currency, coin, apr, minAmount, maxAmount }) => {
      const [investment] = investmentsOf(context, product_id, false);
      return {
        product_id,
        base,
        currency,
        coin,
        apr,
        invest_min: formatMoney(minAmount),
        invest_max: formatMoney(maxAmount),
        amount: formatMoney(
          investment ? context.exchange.ledger.balance(investment.ledgerAccount, coin) : 0n,
        ),
        // The app expects different names for the two kinds.
        [isEntrusted ? 'investable' : 'enabled']: true,
      };
    });

/** Deposits into a managed product. */
const purchases = (context: RequestContext) =>
  investmentsOf(context, context.query.product_id).flatMap(({ bot }) => {
    const page = bot.lists?.purchases?.({});
    return isJsonObject(page) ? jsonObjectsIn(page.list) : [];
  });

/** Adds to an existing investment, or creates one. */
const invest = (context: RequestContext) =>
  idempotent(context, { action: 'invest managed' }, () => {
    const { exchange, userId, body } = context;
    const [investment] = investmentsOf(context, body.product_id, false);
    if (investment) exchange.holdings.act(userId, investment.id, 'invest', body);
    else exchange.holdings.create(userId, dualManaged.type, body);
    return {};
  });
const redeem = (context: RequestContext) =>
  idempotent(context, { action: 'redeem managed' }, () => {
    const [investment] = investmentsOf(context, context.body.product_id, false);
    // Without an investment, the empty id is rejected.
    return context.exchange.holdings.act(context.userId, investment?.id ?? '', 'redeem', context.body);
  });

/** Permission for managed products. Change it with `POST /sandbox/dual/permission { "status": "REJECTED" }`. */
const permissions = oncePerWorld(() => ({ status: 'ACCEPTED' }));
export const dualPermissionSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = { status: { enum: ['REVIEWING', 'ACCEPTED', 'REJECTED'] } };
    app.post<{ Body: { status: string } }>(
      '/dual/permission',
      { schema: { body: { type: 'object', required: ['status'], additionalProperties: false, properties } } },
      ({ body }) => Object.assign(permissions(world), body),
    );
  },
};
const permission = ({ world }: RequestContext) => permissions(world);

export const dualManagedRoutes: DualRoutes = {
  'GET dual/management/permission': permission,
  'GET dual/management/entrust/permission': permission,
  'GET dual/management/products': productsOf(false),
  'GET dual/management/entrust/products': productsOf(true),
  'GET dual/management/records': purchases,
  'GET dual/management/entrust/records': (context) => pageIn(purchases(context), context),
  'POST dual/management/invest': invest,
  'POST dual/management/entrust/invest': invest,
  'POST dual/management/redeem': redeem,
};
