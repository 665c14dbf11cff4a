import { firstValueFrom } from 'rxjs';
import { closeEach } from '../../close/closeEach';
import { closeOneClick } from '../../close/closeOneClick';
import type { OneClickPosition } from '../../oneClick/OneClickPosition';
import { heldBy } from '../../oneClick/figures';
import { OneClickAPI } from '../../oneClick/OneClickAPI';
import { oppositeOf } from '../../terms/orders';
import { TotalGain } from '../oneClick/position/TotalGain';
import { closeAll } from './closeAll';

export const allOneClickInWork = 'oneClick/positions/all';

export const closeAllOneClick = (shown: readonly OneClickPosition[]) =>
  closeAll({
    thing: allOneClickInWork,
    positions: shown,
    idOf: ({ hm_order_id }) => hm_order_id,
    totals: <TotalGain orders={shown} isActive />,
    pairOf: ({ symbolForUI: { base, quote } }) => `${base}/${quote}`,
    orderOf: (order) => ({
      symbol: `${order.base}/${order.quote}`,
      side: oppositeOf(order.side),
      quantity: heldBy(order).abs().toFixed(),
    }),
    readOpen: () => firstValueFrom(OneClickAPI.getActiveOrders()),
    close: (held) => closeEach(held, (order) => closeOneClick(order, () => {})),
  });
