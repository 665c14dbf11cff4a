import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { batchClaimProfitAll, claimProfitAll } from '@/earn/requests/changes';
import type { StakingModuleTag } from '@/earn/terms';
import { changeEarn, findRecord, refreshEarn } from './changeEarn';
import { reportEarnOutcome } from './reportEarnOutcome';

/** Collects profit as a step of a change: `claim` below, or a redemption. */
export const sendClaim = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  [firstId, ...otherIds]: readonly string[],
  /** The composite product, if the products are its parts. */
  compositeId?: string,
): Promise<unknown> => {
  if (firstId === undefined) return Promise.resolve();
  return send<unknown>(
    (id) =>
      otherIds.length || compositeId !== undefined
        ? batchClaimProfitAll([firstId, ...otherIds], id, tag)
        : claimProfitAll(firstId, id, tag),
    // Each product with profit gets a record. One is sufficient, as a single request collects all profit.
    (sentRequest) => findRecord(tag, 'claim', { product_id: firstId }, sentRequest, compositeId),
    { name: 'claim' },
  );
};

interface Claim {
  tag: StakingModuleTag;
  productIds: readonly string[];
  /** The composite product, if the products are its parts. */
  compositeId?: string;
  onOutcome?: (outcome: ChangeOutcome) => void;
}

/** Collects all unclaimed profit of some products. */
export const claim = async ({
  tag,
  productIds,
  compositeId,
  onOutcome = reportEarnOutcome('Claim', $st('earn_profit_collected')),
}: Claim): Promise<ChangeOutcome> => {
  // The product to lock. Parts are locked together with their composite product.
  const productId = compositeId ?? productIds[0];
  if (!productId) return { status: 'stopped', done: 0 };
  const outcome = await changeEarn<readonly string[], unknown>({
    productId,
    kind: 'earn.claim',
    choice: productIds,
    precondition: noPrecondition('collects all profit, however much it is'),
    steps: (ids, { send }) => sendClaim(send, tag, ids, compositeId),
    onOutcome,
  });
  // The server books the profit a moment later.
  if (outcome.status === 'accepted') setTimeout(refreshEarn, 2000);
  return outcome;
};
