import { isNotFullFilledOrder } from '../oneClick/figures';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import type { Data } from '@/trade_api/orders/fields';
import type { OneClickPosition } from '../oneClick/OneClickPosition';
import { findOnce, followed, oneClickInWork, readOneClick } from '../oneClick/oneClickInWork';
import { OneClickAPI } from '../oneClick/OneClickAPI';

/** Calls off an opening that waits. What has filled already goes on as a position. */
export const cancelOneClick = (
  { hm_order_id }: OneClickPosition,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'cancelOpening',
    choice: hm_order_id,
    steps: async (id, { send }) => {
      // Once all has filled, the same request would close the position.
      if (!isNotFullFilledOrder(await readOneClick(id)))
        throw { code: 'ONE_CLICK_FILLED', message: $st('one_click_filled') };
      return send(
        (once) => OneClickAPI.close(id, { close_position: false }, once),
        findOnce(id, (now) => !isNotFullFilledOrder(now)),
      );
    },
    tell: followed(tell),
  });
