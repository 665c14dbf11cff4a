import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { updateStake as sendUpdate } from '@/earn/requests/changes';
import { getUserStakingHistory } from '@/earn/requests/records';
import { reportNewTerm } from '@/earn/staking/reportNewTerm';
import { runningStakes, type Stake, termAt } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { now } from '@/network/clock/now';
import { queries } from '@/network/query/queries';
import { changeEarn } from './changeEarn';
import { reportEarnOutcome } from './reportEarnOutcome';

interface StakeSetting {
  tag: StakingModuleTag;
  product: EarnProduct;
  /** The stake as displayed before the change. */
  stake: Stake & { txid: string };
  /** Whether another term follows the current one. */
  repeat: boolean;
}

/** Sets whether a stake is renewed, as a step of a change. */
export const sendRenewal = (
  send: ChangeTools['send'],
  tag: StakingModuleTag,
  productId: string,
  { txid, repeat }: { txid: string; repeat: boolean },
) =>
  send<unknown>(
    (unique_id) => sendUpdate({ txid, repeat, unique_id, module_tag: tag }),
    // Searched for after a lost response: the record has the new setting if the request succeeded.
    () =>
      getUserStakingHistory(productId, 'stake', 1, 50, tag).pipe(
        map(({ records }) => records.find((record) => record.txid === txid && record.repeat === repeat)),
      ),
    { name: 'renewal', kind: 'earn.repeat' },
  );

/** Whether a new term has started since the stake was displayed. */
const hasNewTerm = (displayedStake: Stake, latestStake: Stake): boolean => {
  // The server omits whether the stake was renewed, so its new end is only an assumption.
  if (latestStake.mayHaveEnded) return false;
  return latestStake.end > displayedStake.end;
};

/** Changes whether a stake is renewed at the end of its term. */
export const updateStake = ({ tag, product, stake, repeat }: StakeSetting) => {
  const { product_id: productId } = product;
  return changeEarn<{ txid: string; repeat: boolean }, Stake | undefined>({
    productId,
    kind: 'earn.repeat',
    choice: { txid: stake.txid, repeat },
    precondition: noPrecondition('sets whether the stake repeats, whichever was set'),
    steps: async (setting, { send }) => {
      await sendRenewal(send, tag, productId, setting);
      // If this request fails, the current term is calculated from the displayed stake.
      const stakes = await queries
        .fetch({ ...runningStakes(tag, product), staleTime: 0 })
        .catch(() => [termAt(stake, now())]);
      return stakes.find(({ txid }) => txid === setting.txid);
    },
    onOutcome: (outcome) => {
      const latestStake = outcome.status === 'accepted' ? outcome.reply : undefined;
      // The user has turned the renewal off too late.
      if (!repeat && latestStake && hasNewTerm(stake, latestStake)) reportNewTerm(latestStake.end);
      // 'Invest' only selects the texts for errors.
      else reportEarnOutcome('Invest', $st('earn_settings_saved'))(outcome);
    },
  });
};
