import { map } from 'rxjs';
import { orderPage } from '@/earn/dual/orders/investmentRequests';
import { type DualGroup, requireProducts } from '@/earn/dual/productGroups';
import type { DualYield } from '@/earn/dual/terms';
import { earnService } from '@/earn/requests/olderService';
import {
  decimalTextField,
  definePartialRecord,
  defineRecord,
  flag,
  id,
  optional,
  toRecordOrEmpty,
} from '@/network/answer/fields';

const { ask: queryDual, send: sendDualChange } = earnService('dual');

/** Trial money: the user invests it and keeps the profit only. */
const readActivity = defineRecord({
  activity_id: id(),
  activity_type: id(),
  activity_name: id(),
  coin: id(),
  /** Amount of the trial money. */
  invest_amount: decimalTextField(),
});
export type TrialActivity = ReturnType<typeof readActivity>;

/** An investment of trial money, which the server calls an activity. */
interface ActivityInvestment extends Omit<TrialActivity, 'activity_type' | 'coin'>, DualYield {
  /** Sent back as received with the product. */
  escape_history: boolean;
  /** Whether the product is one for trial money. */
  is_virtual_pro: boolean;
}

/**
 * Requests for dual investments of trial money. Their names have `Activity` or `Virtual`, the server's words for it. Call them as
 * methods of `DCMV2`, which explains the other terms.
 */
export const trialRequests = {
  /** Products for investments with trial money. */
  queryVirtualProducts: (query: DualGroup & { activity_type: string }) =>
    queryDual('activity/products/', { ...query }).pipe(map(requireProducts)),
  /** Ended investments of trial money. */
  queryActivityRecordsHistory: (limit: number, page_token?: string) =>
    queryDual('activity/paids/', { limit, page_token }).pipe(map(orderPage)),
  /** `white_region`: trial money is available in the user's region. `joined`: the user has had it already. */
  showActivity: () =>
    queryDual('activity/show/').pipe(
      map(definePartialRecord({ joined: optional(flag()), white_region: optional(flag()) })),
    ),
  /** The trial money that the user has now. */
  currentActivity: () =>
    queryDual('activity/current/').pipe(
      map((response) => {
        const { activity } = toRecordOrEmpty(response);
        return activity ? readActivity(activity) : undefined;
      }),
    ),
  investActivity: (investment: ActivityInvestment, requestId?: string) =>
    sendDualChange('activity/invest/', { ...investment }, requestId),
  /** Collects an ended investment of trial money: the exchange takes that back, and the user keeps the profit. */
  endActivity: (activity_id: string, activity_type: string, client_dual_id: string, requestId?: string) =>
    sendDualChange('activity/end/', { activity_id, activity_type, client_dual_id }, requestId),
};
