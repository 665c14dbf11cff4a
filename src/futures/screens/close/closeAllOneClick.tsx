import { firstValueFrom } from 'rxjs';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { oppositeOf } from '@/trade_api/orderTerms';
import { closeEach } from '../../close/closeEach';
import { closeOneClick } from '../../close/closeOneClick';
import type { OneClickPosition } from '../../oneClick/OneClickPosition';
import { getTotalProfit, heldBy, keptOf } from '../../oneClick/figures';
import { OneClickAPI } from '../../oneClick/OneClickAPI';
import { closeAll } from './closeAll';
import { ClosedTotals } from './ClosedTotals';

export const allOneClickInWork = 'oneClick/positions/all';

/** At the prices of this moment. */
const Totals = ({ orders }: { orders: readonly OneClickPosition[] }) => {
  const tickers = useTickerBatch({ symbols: orders, interval: 1000 });
  return (
    <ClosedTotals
      positions={orders.map((order) => {
        const symbol = `${order.base}/${order.quote}`;
        const latest = tickers?.get(getSymbolKey(order))?.latest;
        if (latest === undefined) return { symbol };
        return {
          symbol,
          value: heldBy(order).abs().times(latest),
          gain: getTotalProfit(order, latest),
          keptOf: (gain) => keptOf(order, gain),
        };
      })}
    />
  );
};

export const closeAllOneClick = (shown: readonly OneClickPosition[]) =>
  closeAll({
    thing: allOneClickInWork,
    positions: shown,
    idOf: ({ hm_order_id }) => hm_order_id,
    totals: <Totals orders={shown} />,
    pairOf: ({ symbolForUI: { base, quote } }) => `${base}/${quote}`,
    orderOf: (order) => ({
      symbol: `${order.base}/${order.quote}`,
      side: oppositeOf(order.side),
      quantity: heldBy(order).abs().toFixed(),
    }),
    readOpen: () => firstValueFrom(OneClickAPI.getActiveOrders()),
    close: (held) => closeEach(held, (order) => closeOneClick(order, () => {})),
  });
