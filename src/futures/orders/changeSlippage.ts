import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { OneClickAPI, type SlippageChange } from '@/futures/oneClick/OneClickAPI';
import { findOnce, followed, oneClickLockKey } from '@/futures/oneClick/oneClickLockKey';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Lets what is being traded at the market go further from the price, or less far. */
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
        // One that is turned off may not be told any more.
        findOnce(chosen.hm_order_id, ({ slippage = '0' }) =>
          new SafeDecimal(slippage).equals(chosen.slippage),
        ),
      ),
    tell: followed(tell),
  });
