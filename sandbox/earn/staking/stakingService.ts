import type { FastifyInstance, FastifyRequest } from 'fastify';
import { Refusal } from '../../account/Refusal';
import { tokensOf } from '../../account/traderOf';
import { servicesFor, type World } from '../../core/service';
import { day } from '../../core/spans';
import { sumOf, textOf } from '../../exchange/money';
import {
  type Asked,
  authenticatedRoute,
  publicRoute,
  type Question,
} from '../../exchange/services/authenticatedRoute';
import { vipBenefits } from '../../wallet/vip';
import { stateOf } from './coupons';
import { compositionOf, pastRates, productToWire, rebalancingOf } from './productRecords';
import { partsOf, type Product, productOf, products, rateAt } from './products';
import { leastBonusOrder, registerChanges } from './stakingChanges';
import { issuedOf, profitDaysOf, profitsOf, transactionsOf } from './stakingRecords';

type MaybeAsked = Question & { userId?: string };

const idsIn = (text = '') => text.split(',').filter(Boolean);

/** The products of the line that is asked about: one or some of them, where they are named. */
const productsFor = ({ query }: Pick<Question, 'query'>): Product[] => {
  const { module_tag: line = 'staking', product_id = '', product_ids } = query;
  const ids = idsIn(product_ids ?? product_id);
  return products.filter(({ id, line: own }) => own === line && (!ids.length || ids.includes(id)));
};

/** Where a product's money lies: in its parts, if it has any. */
const placesOf = (product: Product) => (product.parts ? partsOf(product) : [product]);

const filterOf = (asked: Asked) => ({
  userId: asked.userId,
  products: [...new Set(productsFor(asked).flatMap(placesOf))],
  now: asked.exchange.events.now(),
});

/** Answers call the time of a record or a day `timestamp`. */
const stamped = <Row extends { time: number }>({ time, ...row }: Row) => ({ ...row, timestamp: time });

/** Pages count from 1. */
const pageOf = <Row>(rows: readonly Row[], { page_no, page_size }: Question['query']) => {
  const [page, size] = [Number(page_no) || 1, Number(page_size) || 10];
  return {
    records: rows.slice((page - 1) * size, page * size),
    pagination: { cur_page: page, total_rows: rows.length },
  };
};

const listProducts = ({ exchange: { earn, events }, query, userId }: MaybeAsked) => {
  // Portfolios are left out unless the request names their visibility.
  const seen = new Set(['public', ...idsIn(query.visibilitys)]);
  const shown = productsFor({ query }).filter(
    ({ group, parts }) => query.product_id || (!group && seen.has(parts ? 'composite' : 'public')),
  );
  return shown.map((product) => productToWire(earn, product, events.now(), userId));
};

const listBalances = (asked: Asked) => {
  const { exchange, userId, query } = asked;
  const { staking } = exchange.earn;
  const filter = filterOf(asked);
  // What lies in the parts of a portfolio is told with them.
  return productsFor(asked)
    .filter(({ group }) => !group)
    .flatMap((product) => {
      const places = placesOf(product);
      const amount = sumOf(places, (place) => staking.heldOf(userId, place));
      if (amount === 0n) return [];
      const about = { ...filter, products: places };
      return [
        {
          product_id: product.id,
          coin: product.coin,
          amount: textOf(amount),
          ...(query.with === 'overall_profit' && {
            overall_profit: textOf(issuedOf(staking, about)),
            profit_24h: textOf(issuedOf(staking, about, filter.now - day + 1)),
          }),
        },
      ];
    });
};

const listQuotas = (asked: Asked) => ({
  products: productsFor(asked).map((product) => {
    const quotas = placesOf(product).map((place) => asked.exchange.earn.staking.quotaOf(asked.userId, place));
    return {
      product_id: product.id,
      user_quota_available: textOf(sumOf(quotas, ({ user }) => user)),
      product_quota_available: textOf(sumOf(quotas, (quota) => quota.product)),
    };
  }),
});

const unclaimedOf = ({ exchange, userId }: Asked, product: Product) => {
  const profits = placesOf(product).map((place) => exchange.earn.staking.unclaimedOf(userId, place));
  return {
    product_id: product.id,
    coin: product.coin,
    amount: textOf(sumOf(profits, ({ all }) => all)),
    product_profit_amount: textOf(sumOf(profits, ({ profit }) => profit)),
    bonus_profit_amount: textOf(sumOf(profits, ({ bonus }) => bonus)),
  };
};

const settings = {
  old_aum_rate: '0.9',
  bonus_order_invest_min: textOf(leastBonusOrder),
  product_card_apr_display_mode: 'one_day_avg_apr',
};

const listCoupons = ({ exchange, userId, query }: Asked) => {
  const { coupons } = exchange.earn;
  const now = exchange.events.now();
  const states = idsIn(query.business_states || query.business_state);
  const supported = idsIn(query.supported_product_ids);
  const found = coupons
    .of(userId)
    .filter(({ line }) => line === (query.module_tag ?? 'fsArbitrageV2'))
    .filter((coupon) => !states.length || states.includes(stateOf(coupon, now)))
    .map(coupons.toWire)
    .filter(({ product_id, supported_product_ids: ids }) => {
      if (query.product_id && query.product_id !== product_id) return false;
      return !supported.length || ids.some((id) => supported.includes(id));
    });
  return pageOf(query.order === 'asc' ? found.toReversed() : found, query);
};

const reads = (app: FastifyInstance, world: World) => {
  const get = (path: string, answer: (asked: Asked) => unknown) =>
    app.get(path, authenticatedRoute(world, answer));
  /** Whoever is signed in sees his own beside. */
  const show = (path: string, answer: (asked: MaybeAsked) => unknown) =>
    app.get(path, (request: FastifyRequest) =>
      (tokensOf(request).some(Boolean) ? authenticatedRoute(world, answer) : publicRoute(world, answer))(
        request,
      ),
    );
  show('/products', listProducts);
  show('/product_detail', ({ exchange: { earn, events }, query, userId }) =>
    productToWire(earn, productOf(query.product_id), events.now(), userId),
  );
  show('/product_composition', ({ exchange: { events }, query }) => ({
    records: compositionOf(productOf(query.product_id), events.now()),
  }));
  show('/aum_rate_config', ({ origin }) => ({
    ...settings,
    vip_level_benefits: vipBenefits,
    vip_questionnaire_link: JSON.stringify({ en: `${origin}/webHost/vip` }),
  }));
  get('/user_quota', listQuotas);
  get('/balance', listBalances);
  get('/profit_sum', (asked) => {
    const { from, to, coin, product_id = '' } = asked.query;
    const filter = filterOf(asked);
    const own = { ...filter, products: filter.products.filter((product) => !coin || product.coin === coin) };
    const amount = issuedOf(
      asked.exchange.earn.staking,
      own,
      Number(from) || undefined,
      Number(to) || undefined,
    );
    return { product_id, coin, amount: textOf(amount) };
  });
  get('/profit_unclaimed', (asked) => unclaimedOf(asked, productOf(asked.query.product_id)));
  get('/next_profit_time', (asked) => {
    const [first] = asked.exchange.earn.staking.stakesOf(asked.userId, productOf(asked.query.product_id));
    return { stake_time: first?.since };
  });
  get('/profit_history', (asked) => {
    const { op_type, from, to } = asked.query;
    const rows = profitsOf(asked.exchange.earn.staking, filterOf(asked)).filter(
      (row) =>
        (!op_type || row.op_type === op_type) &&
        row.time >= (Number(from) || 0) &&
        row.time <= (Number(to) || Infinity),
    );
    return pageOf(rows.map(stamped), asked.query);
  });
  get('/profit_history_by_day', (asked) => {
    const { timezone, timestamp_cursor, days_back } = asked.query;
    return profitDaysOf(asked.exchange.earn.staking, filterOf(asked), {
      timezone,
      before: Number(timestamp_cursor) || Infinity,
      count: Number(days_back) || 10,
    }).map((sums) => stamped({ ...sums, records: sums.records.map(stamped) }));
  });
  get('/transactions', (asked) => {
    const { op_type } = asked.query;
    const rows = transactionsOf(asked.exchange.earn.staking, filterOf(asked));
    return pageOf(rows.filter((row) => !op_type || row.op_type === op_type).map(stamped), asked.query);
  });
  get('/bonus_coupon/list', listCoupons);
  get('/bonus_coupon/detail', ({ exchange: { earn }, userId, query }) => {
    const coupon = earn.coupons.of(userId).find(({ txid }) => txid === query.txid);
    if (!coupon) throw new Refusal(40020300, 'unknown coupon');
    return earn.coupons.toWire(coupon);
  });
  show('/history_rates', ({ exchange, query }) => {
    const product = products.find(({ line, name }) => line === 'fsArbitrageV2' && name === query.symbol);
    return { records: product ? pastRates(product, exchange.events.now(), Number(query.limit) || 30) : [] };
  });
  show('/info/lending_apr', ({ exchange, query }) => {
    const product = productOf(query.product_id);
    const now = exchange.events.now();
    return Array.from({ length: Number(query.period) || 1 }, (_, i) => {
      const time = now - (now % day) - i * day;
      return { time, apr: textOf(rateAt(product, time)) };
    });
  });
  show('/activity/activity_info', ({ exchange }) => {
    // A new activity begins each month.
    const date = new Date(exchange.events.now());
    const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()];
    return [{ begin_at: Date.UTC(year, month), end_at: Date.UTC(year, month + 1) - 1 }];
  });
  show('/invest_portfolio_rebalancing', ({ exchange, query }) => {
    const now = exchange.events.now();
    return rebalancingOf(productOf(query.product_id), Math.min(Number(query.timestamp) || now, now));
  });
  get('/user_customization', () => []);
};

/** The service of everything that earns without trading. */
export const stakingServices = servicesFor({
  stakingHost: (app, world) => {
    reads(app, world);
    registerChanges(app, world);
  },
  stakingHostV2: (app, world) => {
    app.get(
      '/profit_unclaimed',
      authenticatedRoute(world, (asked) =>
        productsFor(asked)
          .filter(({ coin }) => !asked.query.coin || coin === asked.query.coin)
          .map((product) => unclaimedOf(asked, product)),
      ),
    );
  },
});
