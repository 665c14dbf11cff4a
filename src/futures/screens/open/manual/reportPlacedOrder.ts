import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { latestOrders } from '@/futures/open/manual/findFuturesOrder';
import { isClosingOnly, type OrderFigures } from '@/futures/open/manual/orderFigures';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import { isOpenState } from '@/futures/orders/triggerOrder';
import { marginRow } from '@/futures/screens/open/marginRow';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrNaN, toOptionalId, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Filled, reportFillOutcome } from '@/order/submit/reportFillOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { openPositions } from '@/order/tradePage';

interface Order {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage?: number;
  /** Figures of the form at the tap. Undefined while unknown. */
  figures?: OrderFigures;
}

/** Reports the outcome of a manual futures order, with a link to its position. */
export const reportPlacedOrder = ({ symbol, side, leverage, figures }: Order) =>
  reportFillOutcome<CreatedOrder, Filled>(
    () => ({
      symbol,
      side,
      // An order that only closes may have left no position.
      next:
        figures && isClosingOnly(figures)
          ? undefined
          : { text: $st('futures_done_see'), open: () => openPositions(symbol.symbol) },
      // Adds the margin of the newly opened quantity to the message, for example "Margin 12.5 USDT". `marginRow` omits it if a
      // value is unknown (`NaN`).
      extraTextOf: ({ amount, price }) => {
        // The filled amount can be slightly larger than the form's, as the price has moved. After an order that only closes, this
        // difference would look like an opened quantity.
        if (!figures || isClosingOnly(figures)) return undefined;
        const openedQuantity = new SafeDecimal(amount).minus(figures.closing);
        const margin = openedQuantity.times(price).div(leverage ?? Number.NaN);
        return marginRow(symbol, margin, 'ceil');
      },
    }),
    // The fill of the order; undefined while the order is open.
    ({ id }) =>
      latestOrders(symbol.symbol).pipe(
        map((orders) => {
          const order = orders.find((row) => toOptionalId(row.id) === id);
          if (!order || isOpenState(order.status)) return undefined;
          const { cost, currency } = toRecordOrEmpty(order.fee);
          return {
            amount: toNumberOrNaN(order.filled),
            price: toNumberOrNaN(order.average),
            fee: toNumberOrNaN(cost),
            feeCoin: toOptionalText(currency),
          };
        }),
      ),
  );
