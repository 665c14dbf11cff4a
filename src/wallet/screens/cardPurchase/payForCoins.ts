import { defer, forkJoin, map, switchMap } from 'rxjs';
import { currentForm } from '@/base/route/currentForm';
import { $st } from '@/base/texts/translate';
import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { conversionSlack, isFarPrice } from '@/change/priceMoves';
import { saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { pricedNow, requireLivePrice } from '@/change/requireLivePrice';
import { toast } from '@/component/toast/toast';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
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

/** Only one payment runs at a time. */
export const payingByCard = 'card/purchase';

/** Payments of earlier attempts. They can differ for the same quantity, as its price changes. */
const attemptsOf = (id: string) => valueBeforeRequest(payingByCard, id)?.split(' ') ?? [];

/** Determine the quantity of a payment. */
interface Terms {
  price: string;
  fee: string;
}

/**
 * Charges the card once, unless price or fee are worse now than the ones the user has `seen`. Then replaces the payment pages by
 * the result, so that the user can't pay again by going back.
 */
export const payForCoins = (purchase: CardPurchase, seen: Terms) => {
  const form = currentForm('QuickBuyCrypto');
  return change({
    lockKey: payingByCard,
    what: 'wallet.pay',
    choice: purchase,
    basis: reliesOnNothing('charges the typed amount; price and fee are checked'),
    dedupeBy: purchaseWishOf,
    steps: async (choice, { check, send }) => {
      await check(() =>
        forkJoin({
          price: requireLivePrice(getCardPrice(choice.coin, choice.fiat)),
          fee: pricedNow(getCardOrderFee(choice.amount, choice.fiat, ownPlatform, choice.cardId)),
        }).pipe(
          map(({ price, fee }) => {
            // Small price changes are accepted, higher fees aren't.
            const isAsSeen =
              !isFarPrice('BUY', price, seen.price, conversionSlack) &&
              new SafeDecimal(orNaN(fee)).lessThanOrEqualTo(seen.fee);
            if (!isAsSeen) throw new OutdatedError();
          }),
        ),
      );
      return send(
        (id) =>
          defer(() => saveValueBefore(payingByCard, id, [...attemptsOf(id), choice.amount].join(' '))).pipe(
            switchMap(() => payByCard(choice, id)),
          ),
        (sent) => findCardOrder(choice, sent, [...attemptsOf(sent.id), choice.amount]),
        { createsRecord: true },
      );
    },
    tell: (end) => {
      void queries.refresh(['card']);
      if (end.end === 'refused') return refusalToast(end.error);
      const result = end.end === 'accepted' ? { orderId: end.reply.id } : ({ isUnknown: true } as const);
      if (!mayHaveSucceeded(end) || !form.leaveFor('QuickBuyCryptoResult', result))
        reportOutcome(end.end === 'accepted' ? $st(orderStates[end.reply.status].title) : undefined)(end);
      else if (end.end === 'accepted' && end.isEarlier) toast($st('change_earlier'), 6000);
    },
  });
};
