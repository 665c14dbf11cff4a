import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { End } from '@/component/change/tellEnd';
import { updateStake as sendUpdate } from '../requests/changes';
import { getUserStakingHistory } from '../requests/records';
import { StakingModuleTag } from '../terms';
import { changeEarn, tellEarn } from './changeEarn';

interface StakeSetting {
  productId: string;
  txid: string;
  /** Whether another term follows the one that runs. */
  repeat: boolean;
  tag?: StakingModuleTag;
  tell?: (end: End) => void;
}

/** Changes what happens to a stake at the end of its term. */
export const updateStake = ({
  productId,
  txid,
  repeat,
  tag = StakingModuleTag.staking,
  tell = tellEarn('Invest', $st('earn_settings_saved')),
}: StakeSetting) =>
  changeEarn<{ txid: string; repeat: boolean }, unknown>({
    productId,
    what: 'repeat',
    choice: { txid, repeat },
    steps: (chosen, { send }) =>
      send<unknown>(
        (unique_id) => sendUpdate({ ...chosen, unique_id, module_tag: tag }),
        () =>
          getUserStakingHistory(productId, 'stake', 1, 50, tag).pipe(
            map(({ records }) => records.find((stake) => stake.txid === txid && stake.repeat === repeat)),
          ),
      ),
    tell,
  });
