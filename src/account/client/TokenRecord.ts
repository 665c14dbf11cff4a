import { dataOf, idOf, numberOf, timeOf } from '@/network/answer/fields';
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
  const given = dataOf(result)[`${use}_token`];
  if (!isRecord(given)) return undefined;
  return { use, token: idOf(given.token) ?? '', expireAt: numberOf(timeOf(given.expire_at)) };
};
