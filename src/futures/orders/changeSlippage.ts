import { change } from '@/change/change';
import { type End, tellEnd } from '@/change/tellEnd';
import { OneClickAPI, type SlippageChange } from '@/futures/oneClick/OneClickAPI';
import { findOnce, followed, oneClickInWork } from '@/futures/oneClick/oneClickInWork';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Lets what is being traded at the market go further from the price, or less far. */
export const changeSlippage = (wanted: SlippageChange, tell: (end: End) => void = tellEnd()): Promise<End> =>
  change({
    thing: oneClickInWork(wanted.hm_order_id),
    what: 'slippage',
    choice: wanted,
    steps: (chosen, { send }) =>
      send(
        (once) => OneClickAPI.updateSlippage(chosen, once),
        findOnce(chosen.hm_order_id, ({ slippage }) =>
          new SafeDecimal(slippage).equals(new SafeDecimal(chosen.slippage)),
        ),
      ),
    tell: followed(tell),
  });
