import { map } from 'rxjs';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { type Fields, hosts, queryWithBody } from '@/network/request/requests';

// Grid parameters in the form that the server's checks expect.

interface PairLimits {
  amount?: number;
  precision?: number;
  limit?: unknown;
}
/** Precision and limits of a pair, in the form that the checks expect. */
export const toPairLimits = ({ amount, precision, limit }: PairLimits) => ({
  precision: { amount, price: precision },
  limits: limit ?? null,
});

interface GridCheckRequest extends Fields {
  hm_order_type: string;
  symbol: PairLimits & { base: string; quote: string };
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

/** Loads the minimum amount that can be added to a running grid, as `min_investment`. `type`: type of the bot. */
export const queryGridMinAddPosition = (request: GridCheckRequest, type: string) =>
  queryWithBody(`${hosts().TRADE_HOST}/order/${type}/min_overweight`, gridCheckFields(request)).pipe(
    map(toRecordOrEmpty),
  );
