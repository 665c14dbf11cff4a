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
  noticeTitle: (purchase) => orderNameOf({ ...purchase, isValue: true }),
  // After a lost response, too, the app sells without asking, as the user has chosen that with the purchase.
  remaining: async () => 'automatic',
  // Message about a purchase that was found later: "Bought 0.5 BTC". `isDue`: the coins aren't on sale yet.
  noticeText: async ({ symbol, side }, { reply: { id }, isDue }) => {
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
    // After a lost response or a restart, the user may have sold the coins already, which `sellLater` then checks.
    await sellLater(symbol, reply.id, { spending: amount, expectedSold: isLate ? 0 : undefined });
    // `true`: this step is complete. `sellLater` stores the sale itself.
    return true;
  },
});
