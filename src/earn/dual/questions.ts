import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { codeOf } from '@/network/request/codeOf';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import type { DualAutoBotOrder } from './bot/autoTerms';
import { DCMV2, type HotSection } from './DCMV2';
import type { DualOrder, DualPage, DualPrice, DualProduct, StructuredOrder } from './terms';

// What is asked of the service of dual investments, by name. Answers belong to their question: another coin starts anew.

/** With which the names of all questions about a user's own investments begin. */
export const dualOrderKey = ['earnDual', 'orders'];

/** Lets everything that shows dual investments read them again. */
export const refreshDualStructureOrderOnList = () => queries.refresh(['earnDual']);

const states = { 50321498: 'maintenance', 40021107: 'notEnoughQuote' } as const;
type ListState = (typeof states)[keyof typeof states];
/** Why there is nothing to choose from, where that is no fault. */
export const listStateOf = (error: unknown): ListState | undefined => {
  const code = codeOf(error);
  return Object.entries(states).find(([known]) => known === code)?.[1];
};

/** What a product pays now; nothing where it is gone. */
export const getDualCoinPriceData = (base: string, product_ids: string, is_vip = false) =>
  requestWithRetry(() => DCMV2.queryProductPrice({ base, product_ids, is_vip }), {
    name: 'queryProductPrice',
    maxRetryCount: 3,
  }).pipe(map(([first]): DualPrice | undefined => first));

/** What a first investment can choose from. */
export const highAPRProducts: Question<{ products: DualProduct[] }> = {
  key: ['earnDual', 'first'],
  ask: () => DCMV2.queryUltraHighAPRProducts(),
};
export const hotProducts: Question<HotSection[]> = {
  key: ['earnDual', 'hot'],
  ask: () => DCMV2.getHotProductsList(),
};

/** An investment that its user has made, or a bot that makes one after the other. */
export type DualEntry = DualOrder | DualAutoBotOrder;
export const entriesIn = ({ records }: Pick<DualPage<StructuredOrder<DualEntry>>, 'records'>) =>
  records.map(({ data }) => data);

const pageSize = 20;
export const dualHistory = {
  key: [...dualOrderKey, 'history'],
  ask: (page_token?: string) =>
    DCMV2.queryDaulStructureRecordsHistory({ limit: pageSize, page_token }).pipe(
      map((page) => ({ rows: entriesIn(page), next: page.next_token })),
    ),
};
