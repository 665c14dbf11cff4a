import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import type { Data } from '@/trade_api/orders/fields';
import { type SimpleFuturesOrder, transferOrderAPIToUI } from '../oneClick/oneClickOrder';
import { findOnce, followed, oneClickInWork } from '../oneClick/positionChanges';
import { SimpleFuturesAPI } from '../oneClick/SimpleFuturesAPI';
import { SimpleFuturesUtils } from '../oneClick/SimpleFuturesUtils';

const readOrder = async (hm_order_id: string) =>
  transferOrderAPIToUI(await firstValueFrom(SimpleFuturesAPI.getOrder({ hm_order_id })));

/** Calls off an opening that waits. What has filled already goes on as a position. */
export const cancelOneClick = (
  { hm_order_id }: SimpleFuturesOrder,
  tell: (end: End<Data>) => void = tellEnd(),
): Promise<End<Data>> =>
  change({
    thing: oneClickInWork(hm_order_id),
    what: 'cancelOpening',
    choice: hm_order_id,
    steps: async (id, { send }) => {
      // Once all has filled, the same request would close the position.
      if (!SimpleFuturesUtils.isNotFullFilledOrder(await readOrder(id)))
        throw { code: 'ONE_CLICK_FILLED', message: $st('one_click_filled') };
      return send(
        (once) => SimpleFuturesAPI.close(id, { close_position: false }, once),
        findOnce(id, (now) => !SimpleFuturesUtils.isNotFullFilledOrder(now)),
      );
    },
    tell: followed(tell),
  });
