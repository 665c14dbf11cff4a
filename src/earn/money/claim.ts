import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { batchClaimProfitAll, claimProfitAll } from '@/earn/requests/changes';
import type { StakingModuleTag } from '@/earn/terms';
import { changeEarn, findRecord, refreshEarn } from './changeEarn';
import { reportEarnOutcome } from './reportEarnOutcome';

/** Transfers profit to the user's account, as a step of a change: `claim` below, or a redemption. */
export const sendClaim = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  [firstId, ...otherIds]: readonly string[],
  /** The portfolio, if the products are its parts. */
  portfolioId?: string,
): Promise<unknown> => {
  if (firstId === undefined) return Promise.resolve();
  return send<unknown>(
    (id) =>
      otherIds.length || portfolioId !== undefined
        ? batchClaimProfitAll([firstId, ...otherIds], id, tag)
        : claimProfitAll(firstId, id, tag),
    // Each product with profit gets a record. One is sufficient, as a single request claims all profit.
    (sentRequest) => findRecord(tag, 'claim', { product_id: firstId }, sentRequest, portfolioId),
    { name: 'claim' },
  );
};

interface Claim {
  tag: StakingModuleTag;
  productIds: readonly string[];
  /** The portfolio, if the products are its parts. */
  portfolioId?: string;
  onOutcome?: (outcome: ChangeOutcome) => void;
}

/** Claims all profit of some products. */
export const claim = async ({
  tag,
  productIds,
  portfolioId,
  onOutcome = reportEarnOutcome('Claim', $st('earn_profit_collected')),
}: Claim): Promise<ChangeOutcome> => {
  // The product to lock. Parts are locked together with their portfolio.
  const productId = portfolioId ?? productIds[0];
  if (!productId) return { status: 'stopped', done: 0 };
  const outcome = await changeEarn<readonly string[], unknown>({
    productId,
    kind: 'earn.claim',
    choice: productIds,
    precondition: noPrecondition('claims all profit, however much it is'),
    steps: (ids, { send }) => sendClaim(send, tag, ids, portfolioId),
    onOutcome,
  });
  // The server books the profit a moment later.
  if (outcome.status === 'accepted') setTimeout(refreshEarn, 2000);
  return outcome;
};
