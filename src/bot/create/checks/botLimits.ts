import { map, type Observable } from 'rxjs';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  type Data,
  defineRecord,
  numberOrUndefined,
  toOptionalNumber,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { EXPIRED_TYPE, getDataWithCache } from '@/network/cache/getDataWithCache';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody, sendQuery } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';

// Requests that check or load data before a bot is created or changed.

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

const readLeverages = defineRecord({
  leverage_ratios: {
    read: (ratios) => (Array.isArray(ratios) ? ratios.flatMap((ratio) => toOptionalNumber(ratio) ?? []) : []),
  },
  /** Ratio of debt to total value at which the bot is liquidated. */
  liquidation_bar: numberOrUndefined(),
});
export type LeverageConfig = Partial<Record<string, ReturnType<typeof readLeverages>>>;

/** Leverages by pair, such as "BTC_USDT". Emits the cached ones first, if any, and then the current ones. */
export const queryLeverageSupportedConfig = (exchange: string): Observable<LeverageConfig> =>
  getDataWithCache({
    // Public data belongs to no trading key.
    keyId: '',
    dataKey: `leverage_pair_supported_config_${exchange}`,
    expireTime: EXPIRED_TYPE.NEVER,
    refresh: () =>
      requestWithRetry(
        () =>
          sendQuery(
            `${hosts().tradingBotApiHost}/leverage_grid/pair_config`,
            { exchange },
            { authType: AuthType.None, headers: { 'Cache-Control': 'max-age=0' } },
          ).pipe(
            map((pairs) =>
              Object.fromEntries(
                Object.entries(toRecordOrEmpty(pairs)).map(([pair, leverages]) => [
                  pair,
                  readLeverages(leverages),
                ]),
              ),
            ),
          ),
        { name: 'queryLeverageSupportedConfig', maxRetryCount: 2 },
      ),
  });

/** `parseOrder` is the converted record. Undefined if this version of the app can't convert it. */
export type SharedOrder = Data & { parseOrder?: ExchangeOrder };

/** Loads a shared bot, with its record converted for the app, except for `unconvertedTypes`. */
export const queryOrderShare = (
  shareId: string,
  unconvertedTypes: readonly string[] = [],
): Observable<SharedOrder> =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/order_share/${encodeURIComponent(shareId)}`,
    {},
    { authType: AuthType.None },
  ).pipe(
    map((response) => {
      const data = toRecordOrEmpty(response);
      if (!Object.keys(data).length) throw { code: -1, message: 'no data' };
      const order = toRecordOrEmpty(data.hm_order);
      if (unconvertedTypes.includes(String(order.hm_order_type))) return { ...data, parseOrder: undefined };
      const parseOrder = convertToExchangeOrder(order);
      return { ...data, parseOrder: parseOrder && { ...parseOrder, id: String(data.hm_order_id) } };
    }),
  );
