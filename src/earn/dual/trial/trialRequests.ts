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

// The exchange lends trial money for one dual investment, of which the user keeps only the profit. In names of the server and of these
// requests, "activity" and "virtual" both mean trial money.

const readTrialMoney = defineRecord({
  activity_id: id(),
  activity_type: id(),
  activity_name: id(),
  coin: id(),
  invest_amount: decimalTextField(),
});
export type TrialMoney = ReturnType<typeof readTrialMoney>;

interface TrialInvestment extends Omit<TrialMoney, 'activity_type' | 'coin'>, DualYield {
  /** A flag of the product that the app doesn't use itself, but has to send back. */
  escape_history: boolean;
  /** Whether the product is one for trial money. */
  is_virtual_pro: boolean;
}

/** Call these as methods of `DCMV2`. */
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
        return activity ? readTrialMoney(activity) : undefined;
      }),
    ),
  investActivity: (investment: TrialInvestment, requestId?: string) =>
    sendDualChange('activity/invest/', { ...investment }, requestId),
  /** Collects an ended investment of trial money: the exchange takes that back, and the user keeps the profit. */
  endActivity: (activity_id: string, activity_type: string, client_dual_id: string, requestId?: string) =>
    sendDualChange('activity/end/', { activity_id, activity_type, client_dual_id }, requestId),
};
