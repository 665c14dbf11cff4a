// Simulates the service for earn products.

import type { FastifyInstance, FastifyRequest } from 'fastify';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { tokensOf } from '../../account/traderOf';
import { servicesFor, type World } from '../../core/service';
import { day } from '../../core/spans';
import { formatMoney, sumOf } from '../../exchange/money';
import {
  authenticatedRoute,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from '../../exchange/services/authenticatedRoute';
import { vipBenefits } from '../../wallet/vip';
import { stateOf } from './coupons';
import { compositionOf, pastRates, productToWire, rebalancingOf } from './productRecords';
import { partsOf, type Product, productOf, products, rateAt } from './products';
import { minBonusOrder, registerChanges } from './stakingChanges';
import { issuedOf, profitDaysOf, profitsOf, transactionsOf } from './stakingRecords';

/**
 * `userId` is undefined for requests that `getForAll` serves as public, so handlers with this
 * context must work without it.
 */
type PublicContext = PublicRequestContext & { userId?: string };

/**
 * Splitting an empty text gives one empty entry, and the filter drops it. So "" and a missing
 * parameter both give no ids, and "a,,b" gives "a" and "b".
 */
const idsIn = (text = '') => text.split(',').filter(Boolean);

/** Products of the requested line, such as savings, optionally filtered by id. */
const productsFor = ({ query }: Pick<PublicRequestContext, 'query'>): Product[] => {
  // `product_ids` takes precedence over `product_id` whenever it is present. Without either, the
  // id list is empty and the whole line is returned.
  const { module_tag: line = 'staking', product_id = '', product_ids } = query;
  const ids = idsIn(product_ids ?? product_id);
  return products.filter(
    ({ id, line: productLine }) => productLine === line && (!ids.length || ids.includes(id)),
  );
};

/** The parts of a portfolio, or the product itself. */
const investedProductsOf = (product: Product) => (product.parts ? partsOf(product) : [product]);

/** Selects the records of the requested products. Those of a portfolio are the records of its parts. */
const filterOf = (context: RequestContext) => ({
  userId: context.userId,
  products: [...new Set(productsFor(context).flatMap(investedProductsOf))],
  now: context.exchange.events.now(),
});

/** Responses use the field name `timestamp`. */
const withTimestamp = <Row extends { time: number }>({ time, ...row }: Row) => ({ ...row, timestamp: time });

/** Pages start with 1. */
const pageOf = <Row>(rows: readonly Row[], { page_no, page_size }: PublicRequestContext['query']) => {
  // Missing, zero or non-numeric values fall back to the first page and 10 rows. Page 2 of size 10
  // covers indexes 10 to 19. A page past the end has no records, but `total_rows` still counts all
  // rows.
  const [page, size] = [Number(page_no) || 1, Number(page_size) || 10];
  return {
    records: rows.slice((page - 1) * size, page * size),
    pagination: { cur_page: page, total_rows: rows.length },
  };
};

const listProducts = ({ exchange: { earn, events }, query, userId }: PublicContext) => {
  const visibilities = new Set(['public', ...idsIn(query.visibilitys)]);
  const isListed = ({ group, parts }: Product) => {
    // A product that the request names is always included.
    if (query.product_id) return true;
    const isPartOfPortfolio = Boolean(group);
    if (isPartOfPortfolio) return false;
    // Portfolios are "composite", and only included on request.
    return visibilities.has(parts ? 'composite' : 'public');
  };
  // `isListed` can only remove products. One that the request names must still belong to the
  // requested line, because `productsFor` checks that first.
  return productsFor({ query })
    .filter(isListed)
    .map((product) => productToWire(earn, product, events.now(), userId));
};

/**
 * Gives one row for each product or portfolio in which the user holds something.
 */
const listBalances = (context: RequestContext) => {
  const { exchange, userId, query } = context;
  const { staking } = exchange.earn;
  const filter = filterOf(context);
  // The balance of a portfolio is the sum of its parts.
  return productsFor(context)
    .filter(({ group }) => !group)
    .flatMap((product) => {
      // Parts were filtered out above and are counted only here, so their amounts don't appear a
      // second time as separate rows.
      const investedProducts = investedProductsOf(product);
      const amount = sumOf(investedProducts, (investedProduct) => staking.heldOf(userId, investedProduct));
      // An empty array makes `flatMap` skip the product, so nothing is listed for a zero balance,
      // even if profit was paid earlier.
      if (amount === 0n) return [];
      // `filter` covers all requested products. Replacing its products limits the profit sums to
      // this row. `issuedOf` includes both of its bounds, so the 24-hour sum starts one
      // millisecond after the same time yesterday.
      const partsFilter = { ...filter, products: investedProducts };
      return [
        {
          product_id: product.id,
          coin: product.coin,
          amount: formatMoney(amount),
          ...(query.with === 'overall_profit' && {
            overall_profit: formatMoney(issuedOf(staking, partsFilter)),
            profit_24h: formatMoney(issuedOf(staking, partsFilter, filter.now - day + 1)),
          }),
        },
      ];
    });
};

const listQuotas = (context: RequestContext) => ({
  products: productsFor(context).map((product) => {
    // A plain product yields one quota and a portfolio one for each part. The sums below therefore
    // treat both alike.
    const quotas = investedProductsOf(product).map((investedProduct) =>
      context.exchange.earn.staking.quotaOf(context.userId, investedProduct),
    );
    return {
      product_id: product.id,
      user_quota_available: formatMoney(sumOf(quotas, ({ user }) => user)),
      product_quota_available: formatMoney(sumOf(quotas, (quota) => quota.product)),
    };
  }),
});

/**
 * Adds up paid but unclaimed profit over the parts of a portfolio. `all` is profit plus bonus for
 * each part, so `amount` equals the sum of the other two amounts. Both hosts use this for their
 * responses.
 */
const unclaimedOf = ({ exchange, userId }: RequestContext, product: Product) => {
  const profits = investedProductsOf(product).map((investedProduct) =>
    exchange.earn.staking.unclaimedOf(userId, investedProduct),
  );
  return {
    product_id: product.id,
    coin: product.coin,
    amount: formatMoney(sumOf(profits, ({ all }) => all)),
    product_profit_amount: formatMoney(sumOf(profits, ({ profit }) => profit)),
    bonus_profit_amount: formatMoney(sumOf(profits, ({ bonus }) => bonus)),
  };
};

/**
 * The minimum comes from the constant that the bonus order route checks, so the amount shown to
 * users and the one enforced stay equal.
 */
const settings = {
  // The `aum_rate` of investments under earlier terms: the share of the user's money that is invested.
  old_aum_rate: '0.9',
  bonus_order_invest_min: formatMoney(minBonusOrder),
  product_card_apr_display_mode: 'one_day_avg_apr',
};

const listCoupons = ({ exchange, userId, query }: RequestContext) => {
  const { coupons } = exchange.earn;
  const now = exchange.events.now();
  // `||` lets an empty `business_states` fall back to `business_state`, which `??` would not do.
  const states = idsIn(query.business_states || query.business_state);
  const supported = idsIn(query.supported_product_ids);
  // Line and state are checked on the stored coupons, because `stateOf` needs them. The product
  // filters run after the conversion, since they read fields of the response.
  const matchingCoupons = coupons
    .of(userId)
    .filter(({ line }) => line === (query.module_tag ?? 'fsArbitrageV2'))
    .filter((coupon) => !states.length || states.includes(stateOf(coupon, now)))
    .map(coupons.toWire)
    .filter(({ product_id, supported_product_ids: ids }) => {
      if (query.product_id && query.product_id !== product_id) return false;
      // One product in common with the requested ids is enough.
      return !supported.length || ids.some((id) => supported.includes(id));
    });
  // The order is reversed before paging, so "asc" changes which coupons are on page 1.
  return pageOf(query.order === 'asc' ? matchingCoupons.toReversed() : matchingCoupons, query);
};

const registerReads = (app: FastifyInstance, world: World) => {
  const get = (path: string, handler: (context: RequestContext) => unknown) =>
    app.get(path, authenticatedRoute(world, handler));
  /** Route for guests and users. Signed-in users also receive their own data. */
  const getForAll = (path: string, handler: (context: PublicContext) => unknown) =>
    app.get(path, (request: FastifyRequest) =>
      (tokensOf(request).some(Boolean) ? authenticatedRoute(world, handler) : publicRoute(world, handler))(
        request,
      ),
    );
  getForAll('/products', listProducts);
  // Skips the visibility rules of the product list, so parts of portfolios can be read here by id.
  getForAll('/product_detail', ({ exchange: { earn, events }, query, userId }) =>
    productToWire(earn, productOf(query.product_id), events.now(), userId),
  );
  getForAll('/product_composition', ({ exchange: { events }, query }) => ({
    records: compositionOf(productOf(query.product_id), events.now()),
  }));
  // The questionnaire link is itself a JSON string, so clients have to parse that field
  // separately.
  getForAll('/aum_rate_config', ({ origin }) => ({
    ...settings,
    vip_level_benefits: vipBenefits,
    vip_questionnaire_link: JSON.stringify({ en: `${origin}/webHost/vip` }),
  }));
  get('/user_quota', listQuotas);
  get('/balance', listBalances);
  get('/profit_sum', (context) => {
    const { from, to, coin, product_id = '' } = context.query;
    const filter = filterOf(context);
    // `issuedOf` adds amounts without looking at their coin, so the products are narrowed to the
    // requested coin first.
    const coinFilter = {
      ...filter,
      products: filter.products.filter((product) => !coin || product.coin === coin),
    };
    // A missing bound becomes NaN, which would fail every comparison and make the sum zero.
    // Turning it into undefined selects the defaults of `issuedOf`, 0 and Infinity.
    const amount = issuedOf(
      context.exchange.earn.staking,
      coinFilter,
      Number(from) || undefined,
      Number(to) || undefined,
    );
    return { product_id, coin, amount: formatMoney(amount) };
  });
  get('/profit_unclaimed', (context) => unclaimedOf(context, productOf(context.query.product_id)));
  // Despite its name, the response contains the time of the user's first investment.
  get('/next_profit_time', (context) => {
    const [firstStake] = context.exchange.earn.staking.stakesOf(
      context.userId,
      productOf(context.query.product_id),
    );
    // Without a stake, the value is undefined and the field is left out of the JSON response.
    return { stake_time: firstStake?.since };
  });
  get('/profit_history', (context) => {
    const { op_type, from, to } = context.query;
    // The rows begin with expected profit, which the filters also apply to. "next_profit" has the
    // time of the coming payment, so an earlier `to` removes it.
    const rows = profitsOf(context.exchange.earn.staking, filterOf(context)).filter(
      (row) =>
        (!op_type || row.op_type === op_type) &&
        row.time >= (Number(from) || 0) &&
        row.time <= (Number(to) || Infinity),
    );
    return pageOf(rows.map(withTimestamp), context.query);
  });
  get('/profit_history_by_day', (context) => {
    const { timezone, timestamp_cursor, days_back } = context.query;
    // Only days that start before the cursor are returned, so passing the `timestamp` of the last
    // day received continues with the day before it. Without a cursor, the latest day comes first.
    return profitDaysOf(context.exchange.earn.staking, filterOf(context), {
      timezone,
      before: Number(timestamp_cursor) || Infinity,
      count: Number(days_back) || 10,
    }).map((dayTotals) => withTimestamp({ ...dayTotals, records: dayTotals.records.map(withTimestamp) }));
  });
  get('/transactions', (context) => {
    const { op_type } = context.query;
    // These rows never include "issue_profit", so asking for that `op_type` gives an empty page.
    // Filtering before paging makes `total_rows` count only the matches.
    const rows = transactionsOf(context.exchange.earn.staking, filterOf(context));
    return pageOf(
      rows.filter((row) => !op_type || row.op_type === op_type).map(withTimestamp),
      context.query,
    );
  });
  get('/bonus_coupon/list', listCoupons);
  get('/bonus_coupon/detail', ({ exchange: { earn }, userId, query }) => {
    // Searches only the user's own coupons, so the id of another user's coupon is rejected as
    // unknown.
    const coupon = earn.coupons.of(userId).find(({ txid }) => txid === query.txid);
    if (!coupon) throw new RejectedRequestError(40020300, 'unknown coupon');
    return earn.coupons.toWire(coupon);
  });
  getForAll('/history_rates', ({ exchange, query }) => {
    // For arbitrage products, whose names are pairs ("BTC/USDT").
    const product = products.find(({ line, name }) => line === 'fsArbitrageV2' && name === query.symbol);
    return { records: product ? pastRates(product, exchange.events.now(), Number(query.limit) || 30) : [] };
  });
  // Rates of the last days, today's first. `period` is the number of days.
  getForAll('/info/lending_apr', ({ exchange, query }) => {
    const product = productOf(query.product_id);
    const now = exchange.events.now();
    return Array.from({ length: Number(query.period) || 1 }, (_, i) => {
      // Goes back to midnight UTC, then `i` whole days. If now is 2.5 days after the epoch, the
      // entries are for days 2, 1 and so on. The rate excludes the extra rate that profit payments
      // add.
      const time = now - (now % day) - i * day;
      return { time, apr: formatMoney(rateAt(product, time)) };
    });
  });
  getForAll('/activity/activity_info', ({ exchange }) => {
    // A new promotion starts each month.
    const date = new Date(exchange.events.now());
    const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()];
    // `month` counts from 0, and `Date.UTC` carries an overflow into the next year. In December,
    // `month + 1` is 12, which means 1 January. Subtracting 1 ends the promotion a millisecond
    // before the next one begins.
    return [{ begin_at: Date.UTC(year, month), end_at: Date.UTC(year, month + 1) - 1 }];
  });
  getForAll('/invest_portfolio_rebalancing', ({ exchange, query }) => {
    const now = exchange.events.now();
    // A missing time means now, and a future one is limited to now.
    return rebalancingOf(productOf(query.product_id), Math.min(Number(query.timestamp) || now, now));
  });
  // Saved settings for arbitrage products. No user has any.
  get('/user_customization', () => []);
};

/** Staking, savings, arbitrage products and portfolios. */
export const stakingServices = servicesFor({
  stakingHost: (app, world) => {
    registerReads(app, world);
    registerChanges(app, world);
  },
  stakingHostV2: (app, world) => {
    // Unlike the route with this path on the other host, this returns a list for all products of
    // the line, including those with nothing to claim.
    app.get(
      '/profit_unclaimed',
      authenticatedRoute(world, (context) =>
        productsFor(context)
          .filter(({ coin }) => !context.query.coin || coin === context.query.coin)
          .map((product) => unclaimedOf(context, product)),
      ),
    );
  },
});
