// Simulates the service for the overview of earn products.

import { utcDayStart } from '../core/clock';
import type { Service } from '../core/service';
import { day } from '../core/spans';
import { botsOf } from '../exchange/balances/balanceValues';
import { type Holding, isRunning, recordOf } from '../exchange/bots/bot';
import { usdPriceOf } from '../exchange/core';
import { formatMoney, type Money, multiply, parseMoney, sumOf } from '../exchange/money';
import { authenticatedRoute, type RequestContext } from '../exchange/services/authenticatedRoute';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../market/wire';
import { dualAutoBot } from './dual/auto/dualAutoKind';
import { dualInvestment } from './dual/dualKind';
import { dualProfitsOf } from './dual/dualProfits';
import { dualManaged } from './dual/managed/managedKind';
import { products } from './staking/products';
import { issuedOf } from './staking/stakingRecords';

// Sums of arbitrage bots, savings and dual investments, calculated from the user's orders.

type CoinTotals = Map<string, Money>;
const addTo = (totals: CoinTotals, coin: unknown, amount: Money) =>
  totals.set(String(coin), (totals.get(String(coin)) ?? 0n) + amount);
const totalsToWire = (sums: CoinTotals) =>
  [...sums].map(([coin, amount]) => ({ coin, amounts: formatMoney(amount) }));
const amountIn = (item: JsonObject, name: string) => parseMoney(item[name]) ?? 0n;

/** Arbitrage bots: `fsa` with futures in USDT, `cm_fsa` with coin-margined ones. */
const arbitragesOf = ({ exchange, userId }: RequestContext, types = ['fsa', 'cm_fsa']) =>
  exchange.holdings.of(userId).filter(({ kind }) => types.includes(kind.type));

/**
 * Funding fees that an arbitrage bot has received, by coin. Coin-margined bots receive them in their base coin, and can sell them
 * each day: `realized_funding_fee` is the sold amount, `realized_funding_fee_value` its proceeds in the quote coin.
 */
const fundingOf = ({ kind, pair }: Holding, record: JsonObject): CoinTotals => {
  const funding = amountIn(record, 'total_funding_fee');
  if (kind.type === 'fsa') return new Map([[pair.quote, funding]]);
  return new Map([
    [pair.base, funding - amountIn(record, 'realized_funding_fee')],
    [pair.quote, amountIn(record, 'realized_funding_fee_value')],
  ]);
};

/** Investment of an arbitrage bot in USDT. */
const investmentOf = ({ exchange }: RequestContext, { pair }: Holding, record: JsonObject): Money =>
  multiply(amountIn(record, 'investment'), usdPriceOf(exchange, pair.quote));

const toOrder = (context: RequestContext) => {
  const { exchange, userId } = context;
  const bots = botsOf(exchange, userId).map(({ row }) => row);
  return (holding: Holding) => {
    const record = recordOf(holding);
    const { quote } = holding.pair;
    const remainingFunding = fundingOf(holding, record);
    addTo(remainingFunding, quote, -amountIn(record, 'profit_withdrawn'));
    const { profit } = bots.find(({ hm_order_id }) => hm_order_id === holding.id) ?? {};
    return {
      hm_order_id: holding.id,
      hm_order_type: holding.kind.type,
      base: holding.pair.base,
      quote,
      investment: formatMoney(investmentOf(context, holding, record)),
      // Funding that hasn't been withdrawn, and all funding.
      cur_profit_list: totalsToWire(remainingFunding),
      all_profit_list: totalsToWire(fundingOf(holding, record)),
      // Total profit as in other lists of bots, including price changes and fees.
      pure_profit_list: [{ coin: quote, amounts: profit }],
    };
  };
};

const savingsOf = ({ exchange, userId }: RequestContext) => {
  const { staking } = exchange.earn;
  const now = exchange.events.now();
  return products
    .filter(({ line }) => line === 'fmFlexible')
    .map((product) => ({
      coin: product.coin,
      held: staking.heldOf(userId, product),
      unclaimed: staking.unclaimedOf(userId, product).all,
      // All interest paid so far, including the unclaimed part.
      issued: issuedOf(staking, { userId, products: [product], now }),
    }))
    .filter(({ held, issued }) => held > 0n || issued > 0n)
    .map(({ coin, held, unclaimed, issued }) => ({
      coin,
      total: formatMoney(held),
      cur_interest: formatMoney(unclaimed),
      accrue: { coin, amount: formatMoney(issued) },
    }));
};

const dualKinds = new Set([dualInvestment, dualAutoBot, dualManaged]);

/** Balances in dual investments: frozen while invested, free when they can be collected. */
const dualBalances = ({ exchange, userId }: RequestContext) => {
  const balances = new Map<string, { free: Money; frozen: Money }>();
  for (const holding of exchange.holdings.of(userId)) {
    if (!dualKinds.has(holding.kind) || !isRunning(holding)) continue;
    const isPaid = holding.kind === dualInvestment && recordOf(holding).settlement_state === 'SETTLED';
    for (const [coin, amount] of exchange.ledger.coinsOf(holding.ledgerAccount)) {
      const balance = balances.get(coin) ?? { free: 0n, frozen: 0n };
      balances.set(coin, balance);
      balance[isPaid ? 'free' : 'frozen'] += amount;
    }
  }
  return [...balances].map(([coin, { free, frozen }]) => ({
    coin,
    free: formatMoney(free),
    frozen: formatMoney(frozen),
  }));
};

const dualWallet = (context: RequestContext) => {
  const totals: CoinTotals = new Map();
  for (const { coin, amount } of dualProfitsOf(context)) addTo(totals, coin, amount);
  return { all_profit_list: totalsToWire(totals) };
};

/** Funding payments of all arbitrage bots of one type. */
const paymentsOf = (context: RequestContext) =>
  arbitragesOf(context, [context.query.hm_order_type ?? 'fsa']).flatMap(({ bot }) => {
    const page = bot.lists?.incomes?.({ limit: 'Infinity', income_type__in: 'funding_fee' });
    return isJsonObject(page) ? jsonObjectsIn(page.results) : [];
  });

/** Funding payments by coin and UTC day, for the last `count` days including today. */
const daysOf = (context: RequestContext, count: number) => {
  const today = utcDayStart(context.exchange.events.now());
  const payments = paymentsOf(context);
  const coins = [...new Set(payments.map(({ coin }) => String(coin)))];
  return coins.flatMap((coin) =>
    Array.from({ length: count }, (_, index) => today - (count - 1 - index) * day).map((timestamp) => ({
      timestamp,
      coin,
      amount: sumOf(
        // Payments have timestamps in seconds.
        payments.filter(
          (payment) => payment.coin === coin && utcDayStart(Number(payment.timestamp) * 1000) === timestamp,
        ),
        (payment) => amountIn(payment, 'amount'),
      ),
    })),
  );
};

/** Base of the perpetual: "BTC.PERP", or "BTC.CMSWAP" if it is coin-margined. */
const swapBaseOf = ({ kind, pair }: Holding) => `${pair.base}.${kind.type === 'fsa' ? 'PERP' : 'CMSWAP'}`;

const walletOf = (context: RequestContext) => ({
  invest_list: arbitragesOf(context, [context.query.hm_order_type ?? 'fsa'])
    .filter(isRunning)
    .map((holding) => ({
      swap_base: swapBaseOf(holding),
      investment: formatMoney(investmentOf(context, holding, recordOf(holding))),
    })),
  day_profit_list: daysOf(context, 1).map(({ coin, amount }) => ({ coin, amounts: formatMoney(amount) })),
});

export const earnOverviewService: Service = {
  hosts: ['FMHost'],
  register: (app, world) => {
    app.get(
      '/statistic/property/',
      authenticatedRoute(world, (context) => ({
        arbitrage_orders: arbitragesOf(context).filter(isRunning).map(toOrder(context)),
        lending_coins: savingsOf(context),
        structured_balance: dualBalances(context),
      })),
    );
    app.get('/arbitrage/wallet/', authenticatedRoute(world, walletOf));
    app.get('/dual/wallet/', authenticatedRoute(world, dualWallet));
    app.get(
      '/arbitrage/profit_line/',
      authenticatedRoute(world, (context) => ({
        // `interval` is a text such as "7day".
        list: daysOf(context, parseInt(context.query.interval ?? '', 10) || 7).map((point) => ({
          ...point,
          amount: formatMoney(point.amount),
        })),
      })),
    );
  },
};

/** Investment of running arbitrage bots by coin, and their funding in US dollars as `amount`. Both types of bots share a row. */
export const arbitrageSharesService: Service = {
  hosts: ['tradeServiceHost'],
  register: (app, world) => {
    app.get(
      '/orders/statistical/arbitrage_investment_proportion/',
      authenticatedRoute(world, (context) => {
        const rows = new Map<string, { investment: Money; amount: Money }>();
        for (const holding of arbitragesOf(context).filter(isRunning)) {
          const [record, base] = [recordOf(holding), `${holding.pair.base}.PERP`];
          const dollars = sumOf([...fundingOf(holding, record)], ([coin, funding]) =>
            multiply(funding, usdPriceOf(context.exchange, coin)),
          );
          const { investment, amount } = rows.get(base) ?? { investment: 0n, amount: 0n };
          rows.set(base, {
            investment: investment + investmentOf(context, holding, record),
            amount: amount + dollars,
          });
        }
        return [...rows].map(([swap_base, { investment, amount }]) => ({
          swap_base,
          investment: formatMoney(investment),
          amount: formatMoney(amount),
        }));
      }),
    );
  },
};
