import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { OneClickAPI, type SlippageChange } from '@/futures/oneClick/OneClickAPI';
import { findAppliedChange, followed, oneClickLockKey } from '@/futures/oneClick/oneClickLockKey';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Changes the slippage limit of a market order that is being filled in steps. */
export const changeSlippage = (
  wanted: SlippageChange,
  tell: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(wanted.hm_order_id),
    kind: 'futures.slippage',
    choice: wanted,
    precondition: noPrecondition('sets the chosen limit, whichever it was'),
    steps: (chosen, { send }) =>
      send(
        (once) => OneClickAPI.updateSlippage(chosen, once),
        // The server may omit a slippage that is turned off.
        findAppliedChange(chosen.hm_order_id, ({ slippage = '0' }) =>
          new SafeDecimal(slippage).equals(chosen.slippage),
        ),
      ),
    onOutcome: followed(tell),
  });
