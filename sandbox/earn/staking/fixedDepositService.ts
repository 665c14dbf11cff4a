// Simulates the older service for fixed deposits.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import { formatMoney, parseMoney, sumOf } from '../../exchange/money';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { type Product, productOf, products } from './products';
import type { EarnEvent, Stake } from './stakes';
import { changesFor } from './stakingChanges';
import { issuedOf, profitDaysOf } from './stakingRecords';

/** Id of the external exchange where the money is lent. */
const source = '1';
/**
 * Filled once when the module loads. It is both the answer of the `products` route and the default
 * selection of `filterOf` when a request names no product.
 */
const deposits = products.filter(({ line }) => line === 'bitfinexFixedTrade');

/**
 * `apr` stays a fraction, without the factor of 100 that savings and arbitrage rates get: a rate
 * of 0.05 is sent as 0.05, not as 5.
 */
const toProduct = ({ id, coin, name, lockDays, rate, minAmount, maxAmount }: Product) => ({
  product_id: id,
  product_name: name,
  coin,
  source,
  days: lockDays,
  apr: formatMoney(rate),
  min_amount: formatMoney(minAmount),
  max_amount: formatMoney(maxAmount),
});

/**
 * `invest_id` is the stake's `txid`. Clients send it back to the modify and redeem routes, and
 * `events` reports it too, so all of them must keep using the same value.
 */
const toRecord = ({ txid, product, amount, since, end, isRepeated }: Stake) => ({
  invest_id: txid,
  product_id: product.id,
  coin: product.coin,
  amount: formatMoney(amount),
  create_time: since,
  end_time: end,
  auto_reinvest: isRepeated,
});

/** Names of operations in responses; others, such as payouts of interest, are left out. "redeeming" is not paid out yet. */
const eventTypes: Partial<Record<EarnEvent['operation'], string>> = {
  stake: 'invest',
  'under-redeem': 'redeeming',
  'un-stake': 'redeem',
};

/** Selects the fixed deposit that a request names, or all of them. */
const filterOf = ({ exchange, userId, query }: RequestContext) => ({
  userId,
  products: query.product_id ? [productOf(query.product_id)] : deposits,
  now: exchange.events.now(),
});

/**
 * `includes` compares products by reference, so this relies on `productOf` returning the very
 * object that a stake holds. A copy with the same id would match nothing.
 */
const stakesOf = (context: RequestContext) => {
  const { userId, products: requestedProducts } = filterOf(context);
  return context.exchange.earn.staking
    .stakesOf(userId)
    .filter(({ product }) => requestedProducts.includes(product));
};

/**
 * `stakesOf` derives its selection from the same request as `filter`, so the count, the invested
 * amount and both interest sums cover the same products.
 */
const summary = (context: RequestContext) => {
  const { staking } = context.exchange.earn;
  const filter = filterOf(context);
  const stakes = stakesOf(context);
  // The remainder is the time elapsed since UTC midnight. If `now` is 10.25 days after the epoch,
  // this gives day 10, and yesterday runs from day 9 to one millisecond before day 10, so a payout
  // at exactly midnight counts for today.
  const utcMidnight = filter.now - (filter.now % day);
  return {
    order_count: stakes.length,
    invested_amount: formatMoney(sumOf(stakes, ({ amount }) => amount)),
    yesterday_interest: formatMoney(issuedOf(staking, filter, utcMidnight - day, utcMidnight - 1)),
    total_interest: formatMoney(issuedOf(staking, filter)),
  };
};

const dailyInterests = (context: RequestContext) => {
  const { timezone, limit } = context.query;
  // `Infinity` sets no upper time limit. A missing, non-numeric or zero `limit` becomes 20, while
  // "5" gives 5.
  const days = profitDaysOf(context.exchange.earn.staking, filterOf(context), {
    timezone,
    before: Infinity,
    count: Number(limit) || 20,
  });
  return { records: days.map(({ time, amount }) => ({ time, amount })) };
};

const events = (context: RequestContext) => {
  const filter = filterOf(context);
  const records = context.exchange.earn.staking
    .eventsOf(filter.userId)
    .filter(({ product }) => filter.products.includes(product))
    .flatMap(({ id, operation, product: { coin }, amount, time, stake }) => {
      // Operations without an entry in `eventTypes` give undefined here, and the empty array then
      // makes `flatMap` drop them.
      const type = eventTypes[operation];
      return type ? [{ id, type, coin, amount: formatMoney(amount), time, invest_id: stake?.txid }] : [];
    });
  return { records: records.toReversed() };
};

/** Fixed deposits for older versions of the app. They are the same as those of the staking service. */
export const fixedDepositService: Service = {
  hosts: ['FMHostV2'],
  register: (app, world) => {
    // Adds the prefix and the trailing slash: 'product/summary' becomes
    // '/fixed_deposit/product/summary/'. The `post` routes below need their full path instead.
    const get = (path: string, handler: (context: RequestContext) => unknown) =>
      app.get(`/fixed_deposit/${path}/`, authenticatedRoute(world, handler));
    get('products', () => ({ products: deposits.map(toProduct) }));
    get('product', ({ query }) => toProduct(productOf(query.product_id)));
    get('product/summary', summary);
    get('product/daily_interests', dailyInterests);
    get('product/events', events);
    get('invest/records', (context) => ({ records: stakesOf(context).map(toRecord) }));

    const post = changesFor(app, world);
    post('/fixed_deposit/invest/', ({ exchange, userId, body }) => {
      const order = {
        product: productOf(body.product_id),
        // `invest` rejects 0, and so an invalid amount.
        amount: parseMoney(body.amount) ?? 0n,
        isRepeated: body.auto_reinvest === true,
      };
      // One order goes in, so the first stake returned belongs to it.
      return { invest_id: exchange.earn.staking.invest(userId, [order])[0]?.txid };
    });
    // Only a JSON `true` turns renewal on. A missing value or the text "true" turns it off.
    post('/fixed_deposit/invest/modify/', ({ exchange, userId, body }) =>
      exchange.earn.staking.repeat(userId, body.invest_id, body.auto_reinvest === true),
    );
    post('/fixed_deposit/invest/redeem/', ({ exchange, userId, body }) => {
      const { staking } = exchange.earn;
      // Searches just the signed-in user's stakes, so the id of someone else's deposit is rejected
      // like an unknown one.
      const stake = staking.stakesOf(userId).find(({ txid }) => txid === body.invest_id);
      if (!stake) throw new RejectedRequestError(40020300, 'unknown deposit');
      // The amount comes from the stake and not from the request, so a deposit is redeemed as a
      // whole. Passing `txid` tells `redeem` which stake is meant when the user has several of the
      // same product.
      const { product, amount, txid } = stake;
      staking.redeem(userId, [{ product, amount, txid }]);
    });
  },
};
