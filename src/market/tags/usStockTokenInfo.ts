import { finalize, map } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { hour } from '@/network/clock/spans';
import { ErrorGenerate } from '@/network/request/errors';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { StorageUtils } from '@/network/store/StorageUtils';
import { stringEnum } from '@/network/stringEnum';
import { isRecord } from '@/network/values';
import type { TradeWeek } from './tradeTimeRule';

/** Days on which a token is traded. Tokens with other modes have their own trading hours. */
export const USStocksTokenTradeMode = stringEnum('SEVEN_DAYS_A_WEEK', 'FIVE_DAYS_A_WEEK');

export interface TradeInfo {
  trade_mode?: string;
  /** Individual trading hours. `crmKey`: id of the text shown while the market is closed. */
  trade_time?: { weeks?: TradeWeek; crmKey?: string };
}

/** A token as the server sends it. Some fields contain texts by language. */
export interface USStockToken {
  coin: string;
  short_name?: Record<string, string>;
  trade_info?: TradeInfo;
  [otherFields: string]: unknown;
}

interface TokenInfo {
  /** Coins in the server's order. */
  data?: readonly string[];
  map?: ReadonlyMap<string, USStockToken>;
  /** Information that applies to all tokens, such as the issuer. */
  general?: Record<string, unknown>;
}

/** Format of the response. The stored data also has `time`, when it was loaded. */
interface TokenResponse {
  tokens: USStockToken[];
  general: Record<string, unknown>;
}

const cacheKey = 'us_stock_token_info_cache_key';
const refreshInterval = hour;

const isToken = (value: unknown): value is USStockToken => isRecord(value) && typeof value.coin === 'string';

/** Undefined for invalid data, and for data of an earlier version, which lacks `general`. */
const parseTokens = (value: unknown): TokenResponse | undefined =>
  isRecord(value) && isRecord(value.general) && Array.isArray(value.tokens)
    ? { tokens: value.tokens.filter(isToken), general: value.general }
    : undefined;

const tokenInfo = createLiveValue<TokenInfo>({});
let isLoading = false;
let loadedAt: number | undefined;

const publish = ({ tokens, general }: TokenResponse) =>
  tokenInfo.set({
    data: tokens.map(({ coin }) => coin),
    map: new Map(tokens.map((token) => [token.coin, token])),
    general,
  });

const restore = () => {
  const stored = StorageUtils.getObject<unknown>(cacheKey);
  const response = parseTokens(stored);
  if (!response || !isRecord(stored)) return;
  loadedAt = Number(stored.time);
  publish(response);
};

const request = () =>
  Network.get({
    url: `${hosts().publicApiHost}/us_stock_tokens/`,
  }).pipe(
    map((data) => {
      const response = parseTokens(data);
      if (!response) throw ErrorGenerate.generateError(-1, "The stock tokens can't be read", data);
      return response;
    }),
  );

/** Loads the tokens if the stored ones are more than an hour old. */
export const refreshUSStockTokenInfo = () => {
  if (loadedAt === undefined) restore();
  const age = Date.now() - (loadedAt ?? 0);
  // The age is negative if the phone's clock was set back.
  if (isLoading || (age >= 0 && age < refreshInterval)) return;
  isLoading = true;
  request()
    .pipe(finalize(() => (isLoading = false)))
    .subscribe({
      next: (response) => {
        loadedAt = Date.now();
        StorageUtils.setObject(cacheKey, { ...response, time: loadedAt });
        publish(response);
      },
      // Keep the current data. The next view that needs it retries.
      error: () => {},
    });
};

/** The tokens loaded so far. To load them, use `useUSStockTokenInfo`. */
export const useKnownUSStockTokenInfo = tokenInfo.use;
