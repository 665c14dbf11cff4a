import { toNumberOrZero, toOptionalId, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

export enum HMAccountTokenUsage {
  refresh = 'refresh',
  access = 'access',
}

export interface TokenRecord {
  use: HMAccountTokenUsage;
  /** Empty if the server omits it. */
  token: string;
  /** Expiry by the server's clock, in milliseconds since 1970. 0 if the server omits it. */
  expireAt: number;
}

/** Reads a token from a response such as `{ access_token: { token, expire_at } }`. Undefined if it has none of this kind. */
export const readToken = (result: unknown, use: HMAccountTokenUsage): TokenRecord | undefined => {
  const token = toRecordOrEmpty(result)[`${use}_token`];
  if (!isRecord(token)) return undefined;
  return {
    use,
    token: toOptionalId(token.token) ?? '',
    expireAt: toNumberOrZero(toTimestamp(token.expire_at)),
  };
};
