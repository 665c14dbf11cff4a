import { isRecord } from '@/network/values';

export enum HMAccountTokenUsage {
  refresh = 'refresh',
  access = 'access',
}

export interface TokenRecord {
  use: HMAccountTokenUsage;
  token: string;
  /** Milliseconds since 1970, by the servers' clock. */
  expireAt: number;
}

/** A token that the service hands out in a result; nothing where it hands out none of this kind. */
export const readToken = (result: unknown, use: HMAccountTokenUsage): TokenRecord | undefined => {
  const given = isRecord(result) ? result[`${use}_token`] : undefined;
  if (!isRecord(given)) return undefined;
  return { use, token: String(given.token ?? ''), expireAt: Number(given.expire_at ?? 0) };
};
