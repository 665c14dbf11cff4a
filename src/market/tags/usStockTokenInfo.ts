import { finalize, map } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { hour } from '@/network/clock/spans';
import { named } from '@/network/named';
import { hosts } from '@/network/request/ask';
import { ErrorGenerate } from '@/network/request/errors';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import type { TradeWeek } from './tradeTimeRule';

/** When a token trades. Any other mode means hours of its own. */
export const USStocksTokenTradeMode = named('SEVEN_DAYS_A_WEEK', 'FIVE_DAYS_A_WEEK');

export interface TradeInfo {
  trade_mode?: string;
  /** The hours of a token that has its own, with the text id of what is said outside them. */
  trade_time?: { weeks?: TradeWeek; crmKey?: string };
}

/** A token as the servers describe it. Some fields hold a text for each language. */
export interface USStockToken {
  coin: string;
  short_name?: Record<string, string>;
  trade_info?: TradeInfo;
  [further: string]: unknown;
}

interface TokenInfo {
  /** The coins, in the servers' order. */
  data?: readonly string[];
  map?: ReadonlyMap<string, USStockToken>;
  /** What holds for all tokens. */
  general?: Record<string, unknown>;
}

/** As it travels and is stored. */
interface TokenReply {
  tokens: USStockToken[];
  general: Record<string, unknown>;
}

const cacheKey = 'us_stock_token_info_cache_key';
const askPeriod = hour;

const isToken = (value: unknown): value is USStockToken => isRecord(value) && typeof value.coin === 'string';

/** Nothing for what is damaged, or was stored by an older version without `general`. */
const readReply = (value: unknown): TokenReply | undefined =>
  isRecord(value) && isRecord(value.general) && Array.isArray(value.tokens)
    ? { tokens: value.tokens.filter(isToken), general: value.general }
    : undefined;

const known = createLiveValue<TokenInfo>({});
let isAsking = false;
let askedAt: number | undefined;

const publish = ({ tokens, general }: TokenReply) =>
  known.set({
    data: tokens.map(({ coin }) => coin),
    map: new Map(tokens.map((token) => [token.coin, token])),
    general,
  });

const restore = () => {
  const stored = StorageUtils.getObject<unknown>(cacheKey);
  const reply = readReply(stored);
  if (!reply || !isRecord(stored)) return;
  askedAt = Number(stored.time);
  publish(reply);
};

const request = () =>
  Network.get({
    url: `${hosts().publicApiHost}/us_stock_tokens/`,
  }).pipe(
    map((data) => {
      const reply = readReply(data);
      if (!reply) throw ErrorGenerate.generateError(-1, "The stock tokens can't be read", data);
      return reply;
    }),
  );

/** Asks when the last answer is over an hour old. The device keeps it from run to run. */
export const refreshUSStockTokenInfo = () => {
  if (askedAt === undefined) restore();
  const age = Date.now() - (askedAt ?? 0);
  if (isAsking || (age >= 0 && age < askPeriod)) return;
  isAsking = true;
  request()
    .pipe(finalize(() => (isAsking = false)))
    .subscribe({
      next: (reply) => {
        askedAt = Date.now();
        StorageUtils.setObject(cacheKey, { ...reply, time: askedAt });
        publish(reply);
      },
      // What is known stays; the next view that needs it asks again.
      error: () => {},
    });
};

export const useKnownUSStockTokenInfo = known.use;
