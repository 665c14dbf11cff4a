import { forkJoin, map } from 'rxjs';
import { formInFront } from '@/base/route/formInFront';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { Outdated } from '@/change/checks';
import { conversionSlack, isFarPrice } from '@/change/priceMoves';
import { pricedNow, priceNow } from '@/change/priceNow';
import { mayBeDone, tellEnd } from '@/change/tellEnd';
import { toast } from '@/component/toast/toast';
import { orUnknown, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import {
  type CardPurchase,
  findCardOrder,
  getCardOrderFee,
  getCardPrice,
  ownPlatform,
  payByCard,
  purchaseWishOf,
} from '@/wallet/cardPurchase/cardService';
import { refusalToast } from './cardRefusals';
import { orderStates } from './orderStates';

/** One payment at a time. */
export const payingByCard = 'card/purchase';

/** What decides how many coins a payment brings. */
interface Terms {
  price: string;
  fee: string;
}

/**
 * Charges the card once, unless it brings fewer coins by now than its user has `seen`. What became of it takes the place of
 * the pages that could pay again.
 */
export const payForCoins = (purchase: CardPurchase, seen: Terms) => {
  const form = formInFront('QuickBuyCrypto');
  return change({
    thing: payingByCard,
    what: 'wallet.pay',
    choice: purchase,
    sameBy: purchaseWishOf,
    steps: async (choice, { check, send }) => {
      await check(() =>
        forkJoin({
          price: priceNow(getCardPrice(choice.coin, choice.fiat)),
          fee: pricedNow(getCardOrderFee(choice.amount, choice.fiat, ownPlatform, choice.cardId)),
        }).pipe(
          map(({ price, fee }) => {
            // Prices move by themselves; a fee is raised.
            const isAsSeen =
              !isFarPrice('BUY', price, seen.price, conversionSlack) &&
              new SafeDecimal(orUnknown(fee)).lessThanOrEqualTo(seen.fee);
            if (!isAsSeen) throw new Outdated();
          }),
        ),
      );
      return send(
        (id) => payByCard(choice, id),
        (sent) => findCardOrder(choice, sent),
        { leavesRecord: true },
      );
    },
    tell: (end) => {
      void queries.refresh(['card']);
      if (end.end === 'refused') return refusalToast(end.error);
      const result = end.end === 'accepted' ? { orderId: end.reply.id } : ({ isUnknown: true } as const);
      if (!mayBeDone(end) || !form.leaveFor('QuickBuyCryptoResult', result))
        tellEnd(end.end === 'accepted' ? $st(orderStates[end.reply.status].title) : undefined)(end);
      else if (end.end === 'accepted' && end.isEarlier) toast($st('change_earlier'), 6000);
    },
  });
};
