import { defer, EMPTY, map } from 'rxjs';
import { defineRecord, texts } from '@/network/answer/fields';
import { FormatNumStr } from '@/network/number/NumberFormatter';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, omitEmptyFields, queryWithBody } from '@/network/request/requests';
import { gridV4FuturesMinCount, GridV4FuturesMaxGrids } from './terms';

// Trade info of a futures grid: the limits for its investment, and its liquidation prices. The server calculates them before the
// user creates, copies or changes the grid.

/** Settings of a new futures grid. Prices refer to the traded pair. */
export interface TradeInfoParams {
  base: string;
  quote: string;
  top: Numeric;
  bottom: Numeric;
  /** Number of levels. */
  row: Numeric;
  /** "arithmetic" or "geometric". */
  grid_type: string;
  /** Price at which the grid opens: the latest one, or the new trigger price while the user edits that of a waiting grid. */
  open_price: Numeric;
  /** A `GridFuturesTrend`. */
  trend: string;
  leverage: Numeric;
  quote_investment?: Numeric;
  /** Adds a margin of `extra_margin_amount`. */
  extra_margin?: boolean;
  extra_margin_amount?: Numeric;
  is_copy_bot?: boolean;
  /** The short position matches the coins held. */
  is_hedging?: boolean;
  /** Trigger price. */
  condition?: Numeric;
  /** Variant of the grid, such as "LOAN_GRID". */
  cate_type?: string;
}

/** Limits for the investment, and liquidation prices. */
const readTradeInfo = defineRecord({
  ...texts('min_investment', 'max_investment'),
  /** Prices at which a rise (`up`) or a fall (`down`) liquidates the grid. 0: can't be liquidated. */
  ...texts('estimate_liquidation_price_up', 'estimate_liquidation_price_down'),
  /** Distribution of the investment. Omitted by older servers. */
  ...texts(
    'estimate_position_occupy_margin',
    'estimate_order_occupy_margin',
    'estimate_fee',
    'estimate_extra_margin',
  ),
});
export type TradeInfo = Partial<ReturnType<typeof readTradeInfo>>;

/** Fields of `TradeInfoParams` that are sent under their own name. All others are dropped, except for `condition`. */
const requestFields = [
  'base',
  'quote',
  'top',
  'bottom',
  'row',
  'grid_type',
  'open_price',
  'trend',
  'leverage',
  'quote_investment',
  'extra_margin',
  'extra_margin_amount',
  'is_copy_bot',
  'is_hedging',
  'cate_type',
] as const;

/** Fields for the request, which names the trigger price differently. */
const requestFieldsOf = ({ condition, ...grid }: Fields): Fields =>
  omitEmptyFields({
    ...Object.fromEntries(requestFields.map((name) => [name, grid[name]])),
    triggerPrice: condition,
  });

/** Formats the request. Throws if a value is missing or the range is invalid. */
export const checkTradeInfoRequestFunc = (params: TradeInfoParams): Fields => {
  const { base, quote, top, bottom, row, grid_type, open_price, trend, leverage } = params;
  const isComplete = [base, quote, top, bottom, row, grid_type, open_price, trend, leverage].every(Boolean);
  const isGrid =
    isComplete &&
    new SafeDecimal(bottom).lessThan(top) &&
    Number(row) >= gridV4FuturesMinCount &&
    Number(row) <= GridV4FuturesMaxGrids;
  if (!isGrid) throw { code: -1, message: 'params not valid' };
  return requestFieldsOf({
    ...params,
    top: FormatNumStr(top),
    bottom: FormatNumStr(bottom),
    leverage: FormatNumStr(leverage),
    open_price: FormatNumStr(open_price),
    quote_investment: FormatNumStr(params.quote_investment || '0'),
    extra_margin_amount: FormatNumStr(params.extra_margin_amount),
    condition: FormatNumStr(params.condition),
  });
};

const fetchTradeInfo = (request: Fields, type = 'future_grid_v4') =>
  queryWithBody(`${hosts().tradingBotApiHost}/${type}/trade_info/`, request).pipe(map(readTradeInfo));

/** Trade info for settings from a form. Fails if they are incomplete or invalid. */
export const getGridV4FuturesTradeInfo = (params: TradeInfoParams) =>
  defer(() => fetchTradeInfo(checkTradeInfoRequestFunc(params)));

/** Trade info for settings from the server, which need no validation. */
export const tradeInfoOf = (grid: Fields) => fetchTradeInfo(requestFieldsOf(grid));

/** Trade info for both grids of a hedge, which share their margin. `hedge`: request for the whole hedge. */
export const hedgeTradeInfoOf = (hedge: Fields) => fetchTradeInfo(hedge, 'future_hedge_grid');

interface TradeInfoOptions {
  /**
   * Sends a new request whenever `open_price` changes, as the liquidation prices depend on it. The limits for the investment
   * needn't be that exact: by default, only changes of the other settings cause a request.
   */
  followsPrice?: boolean;
}

/** Trade info while a form is edited. Requests nothing without `params` or a price. */
export const useGridV4FuturesTradeInfo = (
  params: TradeInfoParams | undefined,
  { followsPrice = false }: TradeInfoOptions = {},
) => {
  const { open_price, ...enteredSettings } = params ?? {};
  return useQuery({
    key: ['futuresGridInfo', enteredSettings, Boolean(open_price), followsPrice ? open_price : undefined],
    queryFn: debounceQuery(() => (params ? getGridV4FuturesTradeInfo(params) : EMPTY)),
    enabled: Boolean(params && open_price),
  });
};
