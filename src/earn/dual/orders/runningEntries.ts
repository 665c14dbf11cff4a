import { map } from 'rxjs';
import { pollIntervalOfBot } from '@/earn/dual/bot/autoHooks';
import { isDCAutoOrder } from '@/earn/dual/bot/autoState';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { type DualEntry, dualOrderKey, entriesIn } from '@/earn/dual/dualQueries';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { pagesUntil } from '@/network/query/pagesUntil';
import { phaseOf, pollIntervalOfOrder } from './orderPhase';
import type { DualOrder } from './orderTerms';

/** All single investments and bots that are running or not collected yet. Loads all pages, as totals need them. */
export const runningEntries: ServerQuery<readonly DualEntry[]> = {
  key: [...dualOrderKey, 'entries'],
  queryFn: () =>
    pagesUntil((page_token) =>
      DCMV2.queryDaulStructuredRecords({ limit: 100, page_token }).pipe(
        map((page) => ({ rows: entriesIn(page), next: page.next_token })),
      ),
    ),
};

/** Milliseconds until the next poll of a list: the shortest interval of its entries, at most a minute. */
export const pollIntervalOfEntries = (entries: readonly DualEntry[] = []): number =>
  Math.min(
    minute,
    ...entries.map(
      (entry) => (isDCAutoOrder(entry) ? pollIntervalOfBot(entry) : pollIntervalOfOrder(entry)) ?? Infinity,
    ),
  );

/** Orders that can be collected together. Those with trial money are collected one by one, through their activity. */
export const collectableOrders = (entries: readonly DualEntry[] | undefined): DualOrder[] | undefined =>
  entries?.filter(
    (entry): entry is DualOrder =>
      !isDCAutoOrder(entry) && phaseOf(entry) === 'ready' && !hasTrialMoney(entry.extra),
  );
