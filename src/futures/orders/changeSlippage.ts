import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { OneClickAPI, type SlippageChange } from '@/futures/oneClick/OneClickAPI';
import { findOnce, followed, oneClickLockKey } from '@/futures/oneClick/oneClickLockKey';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Changes the slippage limit of a market order that is being filled in steps. */
export const changeSlippage = (
  wanted: SlippageChange,
  tell: (end: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change({
    lockKey: oneClickLockKey(wanted.hm_order_id),
    what: 'futures.slippage',
    choice: wanted,
    basis: reliesOnNothing('sets the chosen limit, whichever it was'),
    steps: (chosen, { send }) =>
      send(
        (once) => OneClickAPI.updateSlippage(chosen, once),
        // The server may omit a slippage that is turned off.
        findOnce(chosen.hm_order_id, ({ slippage = '0' }) =>
          new SafeDecimal(slippage).equals(chosen.slippage),
        ),
      ),
    tell: followed(tell),
  });
