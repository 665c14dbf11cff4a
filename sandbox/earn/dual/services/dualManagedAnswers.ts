/*
 * Answers requests about managed products: what is offered, what a user holds or has paid in, and
 * moving money in or out. Positions aren't stored here: the handlers find a user's holdings by the
 * product id in the request that created them, and leave changes to `exchange.holdings`. The only
 * state kept here is one permission status per world, which the sandbox switch overwrites and both
 * permission endpoints read.
 */
import type { Service } from '../../../core/service';
import { textOf } from '../../../exchange/money';
import { type Asked, once } from '../../../exchange/services/authenticatedRoute';
import { isItem, itemsOf } from '../../../market/wire';
import { oncePerWorld } from '../../../user/oncePerWorld';
import { dualManaged } from '../managed/managedKind';
import { managedProducts } from '../managed/managedProducts';
import { type Answers, holdingsOf, pageIn } from './answers';

/** A user's money in a product, now or ever. */
const placesOf = (asked: Asked, productId: unknown, isOver?: boolean) =>
  holdingsOf(asked, [dualManaged], isOver).filter(({ request }) => request.product_id === productId);

/**
 * The flag picks the products and also names the last key: entrusted products get `investable:
 * true`, the others `enabled: true`.
 */
const productsOf = (isEntrusted: boolean) => (asked: Asked) =>
  managedProducts
    .filter((product) => product.isEntrusted === isEntrusted)
    .map(({ product_id, base, currency, coin, apr, least, most }) => {
      // With `false`, ended holdings are left out, so a product the user has left shows a zero
      // amount again.
      const [place] = placesOf(asked, product_id, false);
      return {
        product_id,
        base,
        currency,
        coin,
        apr,
        invest_min: textOf(least),
        invest_max: textOf(most),
        amount: textOf(place ? asked.exchange.ledger.balance(place.ledgerAccount, coin) : 0n),
        [isEntrusted ? 'investable' : 'enabled']: true,
      };
    });

/** What a user has put in. */
const purchases = (asked: Asked) =>
  placesOf(asked, asked.query.product_id).flatMap(({ bot }) => {
    // Ended holdings count here, too. A bot without a `purchases` list adds nothing to the result.
    const answer = bot.lists?.purchases?.({});
    return isItem(answer) ? itemsOf(answer.list) : [];
  });

/** More of the same joins what is there. */
const invest = (asked: Asked) =>
  once(asked, { action: 'invest managed' }, () => {
    const { exchange, userId, body } = asked;
    // A first deposit finds no running holding and creates one, and a second for the same product
    // is added to it. Once that holding has ended, the next deposit creates a new one.
    const [place] = placesOf(asked, body.product_id, false);
    if (place) exchange.holdings.act(userId, place.id, 'invest', body);
    else exchange.holdings.create(userId, dualManaged.type, body);
    return {};
  });
const redeem = (asked: Asked) =>
  once(asked, { action: 'redeem managed' }, () => {
    // Without a running holding, `act` is still called, with an empty id, so the outcome is left
    // to it.
    const [place] = placesOf(asked, asked.body.product_id, false);
    return asked.exchange.holdings.act(asked.userId, place?.id ?? '', 'redeem', asked.body);
  });

/** Who may put money in; `POST /sandbox/dual/permission` with `{ "status": "REJECTED" }` changes it. */
const permissions = oncePerWorld(() => ({ status: 'ACCEPTED' }));
export const dualPermissionSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = { status: { enum: ['REVIEWING', 'ACCEPTED', 'REJECTED'] } };
    // The schema admits only `status` with one of the three values, since `Object.assign` writes
    // the body straight into the object that the permission endpoints return.
    app.post<{ Body: { status: string } }>(
      '/dual/permission',
      { schema: { body: { type: 'object', required: ['status'], additionalProperties: false, properties } } },
      ({ body }) => Object.assign(permissions(world), body),
    );
  },
};
const permission = ({ world }: Asked) => permissions(world);

/**
 * Both kinds share `invest`, as the product id in the body decides where money goes. Only the
 * entrusted records are paged.
 */
export const dualManagedAnswers: Answers = {
  'GET dual/management/permission': permission,
  'GET dual/management/entrust/permission': permission,
  'GET dual/management/products': productsOf(false),
  'GET dual/management/entrust/products': productsOf(true),
  'GET dual/management/records': purchases,
  'GET dual/management/entrust/records': (asked) => pageIn(purchases(asked), asked),
  'POST dual/management/invest': invest,
  'POST dual/management/entrust/invest': invest,
  'POST dual/management/redeem': redeem,
};
