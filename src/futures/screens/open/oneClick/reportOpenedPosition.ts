import { forkJoin, map } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { openQuantityOf, totalInvestedIn } from '@/futures/oneClick/figures';
import { marketStepOf } from '@/futures/oneClick/marketStep';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { sizesOf } from '@/futures/screens/oneClick/sizes';
import { marginRow } from '@/futures/screens/open/marginRow';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Filled, reportFillOutcome } from '@/order/submit/reportFillOutcome';
import type { CustomOrderSide } from '@/order/terms';

const placedTexts = {
  BUY: 'future_trade_open_long_success',
  SELL: 'future_trade_open_short_success',
} as const;

interface OpenedPosition {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The same pair, except for coin-margined ones: these trade dollars for a coin, but are displayed as the coin in dollars. */
  displayedPair: ExchangeSymbol;
  /** The displayed side. */
  side: CustomOrderSide;
}

interface Position extends Filled {
  margin: SafeDecimal;
}

/** Returns the `onOutcome` handler for opening a position. It reports the fill, with a link to the position. */
export const reportOpenedPosition = ({ symbol, displayedPair, side }: OpenedPosition) =>
  reportFillOutcome<{ hm_order_id: string }, Position>(
    ({ hm_order_id }) => ({
      symbol: displayedPair,
      side,
      placed: $st(placedTexts[side]),
      next: {
        text: $st('futures_done_see'),
        open: () => navigate('SimpleFutureDetail', { orderId: hm_order_id }),
      },
      // Additional text of the message.
      extraTextOf: ({ margin }) => marginRow(symbol, margin),
    }),
    // Loads the fill: quantity and price as displayed, fee and margin in the quote coin of the traded pair. If it returns
    // `undefined`, the position is reported as placed, without figures.
    ({ hm_order_id }) =>
      forkJoin([OneClickAPI.getOrder({ hm_order_id }), OneClickAPI.positionRecords(hm_order_id)]).pipe(
        map(([order, { rows }]) => {
          const openQuantity = openQuantityOf(order).abs();
          if (!openQuantity.greaterThan(0)) return undefined;
          // The market order is still being filled in steps.
          if (marketStepOf(order) === 'open') return undefined;
          const displayedQuantity = Number(sizesOf(order, symbol).toDisplayed(openQuantity.toFixed()));
          // Rounded down to 0, or `NaN` as the price for the conversion is unknown.
          if (!displayedQuantity) return undefined;
          return {
            amount: displayedQuantity,
            price: Number(order.active_position_avg_price_for_ui),
            fee: SafeDecimal.sum(0, ...rows.map(({ fee }) => toNumberOrNaN(fee))).toNumber(),
            feeCoin: symbol.quote,
            margin: totalInvestedIn(order),
          };
        }),
      ),
  );
