import { map } from 'rxjs';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';

// The server checks a grid before it is created or extended. This file converts the grid's parameters for these requests.

/** Fields of an `ExchangeSymbol`. */
interface PairRules {
  /** Number of decimals of amounts. */
  amount?: number;
  /** Number of decimals of prices. */
  precision?: number;
  /** Minimum and maximum of orders. */
  limit?: unknown;
}
/** Precision and limits of a pair, in the form that the checks expect. */
export const toPairLimits = ({ amount: amountDecimals, precision: priceDecimals, limit }: PairRules) => ({
  precision: { amount: amountDecimals, price: priceDecimals },
  limits: limit ?? null,
});

interface GridCheckRequest extends Fields {
  /** Type of the bot, such as "grid_v5". */
  hm_order_type: string;
  symbol: PairRules & { base: string; quote: string };
  market: string;
}

/** The server expects `null` for parameters that the user hasn't set. */
const emptyAsNull = (fields: Fields, names: readonly string[]): Fields =>
  Object.fromEntries(names.map((name) => [name, fields[name] || null]));

/** Grid parameters, in the form that the checks expect. */
export const gridCheckFields = (request: GridCheckRequest): Fields => {
  const { hm_order_type, symbol, market, top, bottom, row, earn_coin, trend, grid_type } = request;
  return {
    hm_order_type,
    base: symbol.base,
    quote: symbol.quote,
    exchange: market,
    top,
    bottom,
    row,
    earn_coin,
    trend,
    grid_type,
    ...toPairLimits(symbol),
    ...emptyAsNull(request, [
      'base_total_investment',
      'quote_total_investment',
      'loss_stop',
      'profit_stop',
      'leverage',
      'per_volume',
      'open_price',
      'condition',
      'condition_direction',
      'fee_rate',
    ]),
  };
};

/**
 * Loads the minimum amount that can be added to a running grid, as `min_investment`. `type`: the type in `request`, which the
 * server also expects in the path.
 */
export const queryGridMinAddPosition = (request: GridCheckRequest, type: string) =>
  queryWithBody(`${hosts().TRADE_HOST}/order/${type}/min_overweight`, gridCheckFields(request)).pipe(
    map(toRecordOrEmpty),
  );
