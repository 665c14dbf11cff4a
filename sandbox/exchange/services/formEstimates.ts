// Calculates the estimates that forms for simulated bots show.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { isJsonObject } from '../../market/wire';
import { minOrderSize } from '../kinds/shares';
import { endlessLadders, evenLadders } from '../kinds/spotGrid/ladders';
import {
  divide,
  formatMoney,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
  sumOf,
} from '../money';
import { withFee } from '../spot/trade';
import type { PublicRequestContext } from './authenticatedRoute';
import { minInvestmentOf } from './botService';

const one = money(1);

/** Pair, price and grid settings of a request. The number of grid lines is in `row` or `row_cnt`, depending on the request. */
const marketOf = ({ exchange, body }: PublicRequestContext) => {
  const { base, quote, top, bottom, row_cnt, row = row_cnt, grid_type } = body;
  const pair = exchange.market.find(`${String(base)}/${String(quote)}`.toUpperCase());
  if (!pair) throw new RejectedRequestError(-1, 'unknown pair');
  return { pair, price: exchange.priceOf(pair), settings: { top, bottom, row: Number(row), grid_type } };
};

/** Coins that a grid needs at the start for the requested amount in each part. */
const requiredCoins = (context: PublicRequestContext) => {
  const { pair, price, settings } = marketOf(context);
  const ladders = evenLadders(settings, pair);
  const minInvestment = ladders.minInvestment(price, minOrderSize(context.exchange, pair.quote));
  const smallestLadder = ladders.build(price, minInvestment);
  const partsBelow = smallestLadder.partsBelow(price);
  const partsAbove = smallestLadder.count - partsBelow;
  const buyPrices = Array.from({ length: partsBelow }, (_, i) => smallestLadder.line(i) ?? 0n);
  /** Parts above the price need their coins now. Those below it need the money for their buy orders. */
  const coinsFor = (amountPerPart: Money) => ({
    base: amountPerPart * BigInt(partsAbove),
    quote: sumOf(buyPrices, (buyPrice) => withFee(multiply(buyPrice, amountPerPart))),
  });

  // All parts have the same amount.
  const minAmount = smallestLadder.partAmount(0);
  const requestedAmount = parseMoney(context.body.per_volume) || minAmount;
  const isTooSmall = requestedAmount < minAmount;
  const requestedCoins = coinsFor(requestedAmount);
  const validCoins = coinsFor(isTooSmall ? minAmount : requestedAmount);
  const response = {
    need_base: formatMoney(requestedCoins.base),
    need_quote: formatMoney(requestedCoins.quote),
    // With at least the minimum amount in each part.
    real_need_base: formatMoney(validCoins.base),
    real_need_quote: formatMoney(validCoins.quote),
  };
  // The form also reads the required coins from a rejection.
  if (isTooSmall)
    throw new RejectedRequestError(-3002, `at least ${formatMoney(minAmount)} in each grid`, response);
  return response;
};

/** Initial coins of an infinity grid for an investment. */
const allocate = (context: PublicRequestContext) => {
  const { exchange, body } = context;
  const { pair, price } = marketOf(context);
  const ladders = endlessLadders({ profit_per_grid: '0.006', ...body }, pair);
  const investment = parseMoney(body.invest ?? body.quote_total_investment) ?? 0n;
  const minInvestment = ladders.minInvestment(price, minOrderSize(exchange, pair.quote));
  const { asks, bids } = exchange.market.orderBook(pair, exchange.events.now(), 1);
  const allocatedInvestment = investment > minInvestment ? investment : minInvestment;
  const ladder = ladders.build(price, allocatedInvestment);
  const baseAmount = ladder.coinsAt(price);
  const cost = withFee(multiply(baseAmount, price));
  const response = {
    invest: formatMoney(investment),
    invest_allocate: formatMoney(allocatedInvestment),
    base_allocate: formatMoney(baseAmount),
    quote_allocate: formatMoney(allocatedInvestment - cost),
    price: formatMoney(price),
    ask1: asks[0]?.price,
    bid1: bids[0]?.price,
  };
  if (investment < minInvestment)
    throw new RejectedRequestError(-3002, `at least ${formatMoney(minInvestment)}`, response);
  return response;
};

/** Amount of each grid order if the grid gets a share of the user's balance. `balance_percent` is a fraction. */
const amountPerPart = (context: PublicRequestContext) => {
  const { pair, price, settings } = marketOf(context);
  const { got_base_amount, got_quote_amount, balance_percent = 1 } = context.body;
  const availableValue =
    multiply(parseMoney(got_base_amount) ?? 0n, price) + (parseMoney(got_quote_amount) ?? 0n);
  const ladder = evenLadders(settings, pair).build(
    price,
    multiply(availableValue, parseMoney(balance_percent) ?? one),
  );
  return { per_volume: formatMoney(ladder.partAmount(0)) };
};

/** Limits of an order that are valid at each price of a range, calculated from the pair's limits in the request. */
const tradeLimits = ({ body: { min_price, max_price, limits, precision } }: PublicRequestContext) => {
  const [lowest, highest] = [parseMoney(min_price) ?? 0n, parseMoney(max_price) ?? 0n];
  if (lowest <= 0n || highest < lowest) throw new RejectedRequestError(-3001, 'invalid price range');
  const limitOf = (name: string, field: string) => {
    const limit = isJsonObject(limits) ? limits[name] : undefined;
    return parseMoney(isJsonObject(limit) ? limit[field] : undefined) ?? 0n;
  };
  const decimals = Number(isJsonObject(precision) ? precision.amount : undefined) || 0;
  // Rounded up to the precision of the amount.
  const minByCost = roundDown(divide(limitOf('cost', 'min'), lowest) + smallestStep(decimals) - 1n, decimals);
  const [minAmount, maxAmount] = [limitOf('amount', 'min'), limitOf('amount', 'max')];
  const min = minByCost > minAmount ? minByCost : minAmount;
  return {
    amount: { min: formatMoney(min), max: formatMoney(maxAmount) },
    cost: { min: formatMoney(multiply(min, highest)), max: formatMoney(limitOf('cost', 'max')) },
  };
};

/** Estimates for forms by their paths. The user needn't be signed in. */
export const formEstimates: Record<string, (context: PublicRequestContext) => unknown> = {
  check_grid_balance_enough: requiredCoins,
  check_strategy_ig_balance_enough_v2: allocate,
  get_per_vol_by_use_percent: amountPerPart,
  'get-trade-limit': tradeLimits,
  // The amount of 0 is rejected, and the rejection contains the minimum. The interval has no effect, but must be valid.
  get_aip_limits: ({ exchange, body }) => ({
    min: minInvestmentOf(exchange, 'aip', { ...body, interval: 86_400, per_volume: '0' }).minInvestment,
  }),
};
