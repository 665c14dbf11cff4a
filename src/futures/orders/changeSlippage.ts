import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { findAppliedChange, withPositionRefresh, oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { SlippageChange } from '@/futures/oneClick/oneClickRequests';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Changes the slippage limit of a market order that is being filled in steps. Refetches the positions after any outcome. */
export const changeSlippage = (
  slippageChange: SlippageChange,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(slippageChange.hm_order_id),
    kind: 'futures.slippage',
    choice: slippageChange,
    precondition: noPrecondition('sets the chosen limit, whichever it was'),
    steps: (choice, { send }) =>
      send(
        (requestId) => OneClickAPI.updateSlippage(choice, requestId),
        // The server may omit a slippage that is turned off.
        findAppliedChange(choice.hm_order_id, ({ slippage = '0' }) =>
          new SafeDecimal(slippage).equals(choice.slippage),
        ),
      ),
    onOutcome: withPositionRefresh(onOutcome),
  });
