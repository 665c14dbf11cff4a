import { map, type Observable } from 'rxjs';
import { change, type ChangeTools } from '@/change/change';
import type { Precondition } from '@/change/precondition';
import type { ChangeVariant } from '@/change/recovery/changeKinds';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type EarnRecord, StakingOpType } from '@/earn/records/earnRecord';
import { getUserStakingHistory } from '@/earn/requests/records';
import type { StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { SETTLING } from './earnErrors';
import { areTransactionsPausedAt } from './forbiddenHours';

/** Each product takes one change at a time. */
export const earnLockKey = (productId: string) => `earn/${productId}`;

/** Refetches everything that a transaction can have changed. */
export const refreshEarn = () => {
  RefreshBalancesFull();
  const changedQueries = ['Products', 'Product', 'Holdings', 'Quotas', 'Unclaimed', 'Records', 'Coupons'];
  for (const name of changedQueries) void queries.refresh([`earn${name}`]);
};

/** Types of the records that each kind of change creates. */
const recordTypesOf = {
  stake: new Set<string>([StakingOpType.STAKE]),
  // Redemptions have the second type until they are paid out.
  unstake: new Set<string>([StakingOpType.UNSTAKE, StakingOpType.UNDER_REDEEM]),
  claim: new Set<string>([StakingOpType.CLAIM_PROFIT]),
};

/** Finds the record of a request after its response was lost. */
export const findRecord = (
  tag: StakingModuleTag,
  kind: keyof typeof recordTypesOf,
  { product_id, amount }: { product_id: string; amount?: string },
  sentRequest: SentRequest,
  /**
   * The portfolio, if `product_id` is one of its parts. A request can be for several parts, and may create no record for this one:
   * claims only create records for parts with profit. So the records of all parts are searched.
   */
  portfolioId?: string,
): Observable<EarnRecord | undefined> =>
  // '': records of all types. Only the latest 50 are searched.
  getUserStakingHistory(portfolioId ?? product_id, '', 1, 50, tag).pipe(
    map(({ records }) =>
      findCreatedRecord(
        records
          .filter(({ op_type }) => recordTypesOf[kind].has(op_type))
          // The server can omit the product id, as the query already contains it.
          .map((record) => ({ ...record, product_id: record.product_id || product_id })),
        sentRequest,
        // Names of the fields for the record's id, the request's id and the time.
        { id: 'id', requestId: 'unique_id', time: 'time' },
        // Only compared if no record has the id of the request.
        { product_id, amount },
      ),
    ),
  );

interface EarnChange<Choice, Reply> {
  productId: string;
  kind: ChangeVariant;
  choice: Choice;
  precondition: Precondition;
  /** Key that identifies a repeated change after a lost response. Default: the whole choice. */
  dedupeBy?: (choice: Choice) => unknown;
  steps: (choice: Choice, tools: ChangeTools) => Promise<Reply>;
  onOutcome: (outcome: ChangeOutcome<Reply>) => void;
}

/**
 * Sends a change of an earn product, such as an investment, a claim or a renewal, and refetches the data afterwards, whatever the
 * outcome. Rejects it during the hours in which the server settles profits.
 */
export const changeEarn = <Choice, Reply>({
  productId,
  onOutcome,
  steps,
  ...otherOptions
}: EarnChange<Choice, Reply>): Promise<ChangeOutcome<Reply>> =>
  change({
    ...otherOptions,
    lockKey: earnLockKey(productId),
    steps: (choice, tools) => {
      if (areTransactionsPausedAt(now())) throw { code: SETTLING };
      return steps(choice, tools);
    },
    onOutcome: (outcome) => {
      refreshEarn();
      onOutcome(outcome);
    },
  });
