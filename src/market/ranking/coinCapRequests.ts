import { map } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

/** What all coins are worth together. */
export interface CmcInfo {
  /** In US dollars. */
  total_market_cap?: number | string;
  /** A ratio: 0.01 is 1%. */
  change_24h?: number | string;
}

/** What one coin is worth. */
export interface CoinCap {
  coin: string;
  /** In US dollars, as the price is. */
  market_cap?: number | string;
  price?: number | string;
  /** A ratio: 0.01 is 1%. */
  change_24h?: number | string;
}

const get = (path: string, data?: Record<string, unknown>) =>
  Network.get<unknown>({
    url: `${getTradeDependencyInstance().getRunTimeHost().coinCapHost}${path}`,
    data,
    authType: AuthType.None,
  });

const isCmcInfo = (value: unknown): value is CmcInfo => isRecord(value) && Object.keys(value).length > 0;
const isCoinCap = (value: unknown): value is CoinCap => isRecord(value) && typeof value.coin === 'string';

/** A reply without figures is a failure: what was known before is better. */
const orFail = (): never => {
  throw new Error('The service tells no figures');
};

export const getCmcInfo = () =>
  get('/query_coin_market_cap_total_value').pipe(map((reply) => (isCmcInfo(reply) ? reply : orFail())));

/** The most valuable coins first. */
export const getCoinCapList = (limit: number) =>
  get('/query_coin_market_cap_list', { limit }).pipe(
    map((reply) => (Array.isArray(reply) ? reply.filter(isCoinCap) : orFail())),
  );
