/*
 * Loads what coins count as margin in a single query that both hooks share: the one for a single
 * coin searches the list of the other.
 */
import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type Data, recordsOf } from '@/trade_api/orders/fields';
import { askFutures } from './requests';

const lifetime = 3_600_000;

/** What each coin counts as margin. */
const assetMarginInfo: Question<Data[]> = {
  key: ['futuresAssetMargin'],
  ask: () => askFutures<Data>('/assets_margin_info').pipe(map(({ coins }) => recordsOf(coins))),
  freshFor: lifetime,
};

/**
 * One shared array, so the result keeps its identity between renders without data and doesn't
 * trigger effects that depend on it.
 */
const nothing: Data[] = [];
export const useAllAssetMarginInfo = (active = true): Data[] =>
  useQuery({ ...assetMarginInfo, enabled: active, pollEvery: lifetime }).data ?? nothing;
export const useAssetMarginInfo = (coin: string, active = true): Data | undefined =>
  useAllAssetMarginInfo(active).find((row) => row.coin === coin);
