import { $st } from '@/base/texts/translate';
import { defineFollowUp } from '@/change/recovery/followUps';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { findSpotOrder, type SpotUIOrder } from '@/spot/orders/createSpotOrder';
import { sellLater } from './sellLater';

/**
 * Runs after a quick-trade purchase with the option `isDoubleSell`, even if its response is lost or the app is closed: sells the
 * coins at twice their price.
 */
export const sellLaterFollowUp = defineFollowUp({
  kind: 'spot.sellLater',
  find: (purchase: SpotUIOrder, sent) => findSpotOrder(purchase, sent),
  // `amount`: budget of the purchase in the quote coin.
  run: async ({ symbol, amount }, { reply, isLate, isOld }) => {
    const sell = () => sellLater(symbol, reply.id, { spending: amount, isLate });
    // Found after a lost response or a restart (`isLate`), and sent over ten minutes ago (`isOld`): prices have moved. Ask first.
    if (isLate && isOld)
      showPersistentNotice(
        {
          content: $st('meme_sale_failed', { coin: symbol.baseDisplay }),
          next: { text: $st('common_try_again'), open: () => void sell() },
        },
        `sale after purchase ${reply.id}`,
      );
    else await sell();
    // `true`: this step is complete. `sellLater` stores the sale itself, and the notice leaves the decision to the user.
    return true;
  },
});
