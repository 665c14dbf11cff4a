import { map, type Observable } from 'rxjs';
import type { Basis } from '@/change/basis';
import { change, type Tools } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { What } from '@/change/recovery/provenBy';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { getUserStakingHistory } from '@/earn/requests/records';
import { type EarnRecord, type StakingModuleTag, StakingOpType } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { SETTLING } from './earnErrors';
import { isForbiddenAt } from './forbiddenHours';

/** What is busy while money of a product is being moved. */
export const earnLockKey = (productId: string) => `earn/${productId}`;

/** Whatever a change of money can have changed. */
export const refreshEarn = () => {
  RefreshBalancesFull();
  const changed = ['Products', 'Product', 'Holdings', 'Quotas', 'Unclaimed', 'Records', 'Coupons'];
  for (const name of changed) void queries.refresh([`earn${name}`]);
};

/** By what the records of a change are known. */
const kindsOf = {
  stake: new Set<string>([StakingOpType.STAKE]),
  // What was lent is called back first.
  unstake: new Set<string>([StakingOpType.UNSTAKE, StakingOpType.UNDER_REDEEM]),
  claim: new Set<string>([StakingOpType.CLAIM_PROFIT]),
};

/** The record that a request has left: for when its answer was lost. */
export const findRecord = (
  tag: StakingModuleTag,
  kind: keyof typeof kindsOf,
  { product_id, amount }: { product_id: string; amount?: string },
  sent: SentRequest,
  /** Of a composite product, its records tell of all its parts. */
  compositeId?: string,
): Observable<EarnRecord | undefined> =>
  getUserStakingHistory(compositeId ?? product_id, '', 1, 50, tag).pipe(
    map(({ records }) =>
      findCreatedRecord(
        records
          .filter(({ op_type }) => kindsOf[kind].has(op_type))
          // They were asked for by the product, and needn't name it.
          .map((record) => ({ ...record, product_id: record.product_id || product_id })),
        sent,
        { id: 'id', ownId: 'unique_id', time: 'time' },
        { product_id, amount },
      ),
    ),
  );

interface EarnChange<Choice, Reply> {
  productId: string;
  what: What;
  choice: Choice;
  /** What the user's confirmation is based on. */
  basis: Basis<Choice>;
  /** By what the next tap after a lost answer is known as the same change: by its choice, unless told otherwise. */
  dedupeBy?: (choice: Choice) => unknown;
  steps: (choice: Choice, tools: Tools) => Promise<Reply>;
  tell: (end: ChangeOutcome<Reply>) => void;
}

/** The one road for what moves money of earn products. All that shows it is read anew at its end, whatever that was. */
export const changeEarn = <Choice, Reply>({
  productId,
  tell,
  steps,
  ...rest
}: EarnChange<Choice, Reply>): Promise<ChangeOutcome<Reply>> =>
  change({
    ...rest,
    lockKey: earnLockKey(productId),
    steps: (choice, tools) => {
      if (isForbiddenAt(now())) throw { code: SETTLING };
      return steps(choice, tools);
    },
    tell: (end) => {
      refreshEarn();
      tell(end);
    },
  });
