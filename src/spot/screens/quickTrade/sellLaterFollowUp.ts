import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { fillMessage } from '@/order/submit/reportFillOutcome';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import { getSpotOrder } from '@/spot/orders/orderRequests';
import type { SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { sellLater } from './sellLater';

/**
 * Runs after a quick-trade purchase with the option `isDoubleSell`, even if its response is lost or the app is closed: sells the
 * coins at twice their price.
 */
export const sellLaterFollowUp = defineFollowUp({
  kind: 'spot.sellLater',
  find: (purchase: SpotUIOrder, sent) => findSpotOrder(purchase, sent),
  // `amount`: budget of the purchase in the quote coin.
  nameOf: (purchase) => orderNameOf({ ...purchase, isValue: true }),
  // If the response was lost, the app sells without asking: `sellLater` checks that the user hasn't sold the coins since.
  remaining: async () => 'safe',
  // Message about a purchase that was found later: "Bought 0.5 BTC", and while the sale is due, that it isn't confirmed.
  stateOf: async ({ symbol, side }, { id }, isDue) => {
    const filled = (await firstValueFrom(getSpotOrder(symbol.symbol, id)))?.exchangeCustomOrder;
    const bought =
      filled &&
      fillMessage({ symbol, side }, { ...filled, amount: filled.filled_amount, price: filled.avgDealPrice });
    const lines = filled?.filled_amount ? [bought?.title, bought?.content] : [$st('order_submit_success')];
    return [...lines, isDue && $st('meme_sale_failed', { coin: symbol.baseDisplay })]
      .filter(Boolean)
      .join('\n');
  },
  run: async ({ symbol, amount }, { reply, isLate }) => {
    await sellLater(symbol, reply.id, { spending: amount, isLate });
    // `true`: this step is complete. `sellLater` stores the sale itself.
    return true;
  },
});
