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

/** One payment at a time. */
export const payingByCard = 'card/purchase';

/** What earlier attempts were to charge: the price of the same coins has moved since. */
const attemptsOf = (id: string) => valueBeforeRequest(payingByCard, id)?.split(' ') ?? [];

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
            // Prices move by themselves; a fee is raised.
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
