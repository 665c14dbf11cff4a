import { defer, forkJoin, map, switchMap } from 'rxjs';
import { currentForm } from '@/base/route/currentForm';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { conversionTolerance, isPriceOutOfTolerance } from '@/change/priceMoves';
import { readRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { requireLivePrice, withPriceTimeout } from '@/change/requireLivePrice';
import { toast } from '@/component/toast/toast';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import {
  type CardPurchase,
  getCardOrderFee,
  getCardPrice,
  ownPlatform,
  payByCard,
  purchaseDedupeKeyOf,
} from '@/wallet/cardPurchase/cardService';
import { findCardOrder } from '@/wallet/cardPurchase/findCardOrder';
import { orderStates } from './orderStates';
import { showCardError } from './showCardError';

/** Only one payment runs at a time. */
export const cardPaymentLockKey = 'card/purchase';

/**
 * Amounts that earlier attempts of this purchase have sent. `id`: id of the request, which all attempts share. If the user typed a
 * quantity of coins, its cost changes with the price, so each attempt can send another amount. After a lost response, an order with
 * any of these amounts is the result of this purchase.
 */
const earlierAmountsOf = (id: string) => readRequestValue(cardPaymentLockKey, id)?.split(' ') ?? [];
const saveAmounts = (id: string, amounts: readonly string[]) =>
  saveRequestValue(cardPaymentLockKey, id, amounts.join(' '));

/** Price of one coin, and the card fee, both in the currency of the payment. They determine the quantity for a payment. */
interface Terms {
  price: string;
  fee: string;
}

/**
 * Charges the card once, unless price or fee have become worse than the displayed terms. Then replaces the payment pages by the
 * result, so that the user can't pay again by going back.
 */
export const payForCoins = (purchase: CardPurchase, displayedTerms: Terms) => {
  const form = currentForm('QuickBuyCrypto');
  return change({
    lockKey: cardPaymentLockKey,
    kind: 'wallet.pay',
    choice: purchase,
    precondition: noPrecondition('charges the typed amount; price and fee are checked'),
    dedupeBy: purchaseDedupeKeyOf,
    steps: async (choice, { check, send }) => {
      await check(() =>
        forkJoin({
          price: requireLivePrice(getCardPrice(choice.coin, choice.fiat)),
          fee: withPriceTimeout(getCardOrderFee(choice.amount, choice.fiat, ownPlatform, choice.cardId)),
        }).pipe(
          map(({ price, fee }) => {
            // Small price changes are accepted, higher fees aren't.
            const isAcceptable =
              !isPriceOutOfTolerance('BUY', price, displayedTerms.price, conversionTolerance) &&
              new SafeDecimal(orNaN(fee)).lessThanOrEqualTo(displayedTerms.fee);
            if (!isAcceptable) throw new OutdatedError();
          }),
        ),
      );
      const allAmountsOf = (id: string) => [...earlierAmountsOf(id), choice.amount];
      return send(
        (id) => defer(() => saveAmounts(id, allAmountsOf(id))).pipe(switchMap(() => payByCard(choice, id))),
        (sentRequest) => findCardOrder(choice, sentRequest, allAmountsOf(sentRequest.id)),
        { createsRecord: true },
      );
    },
    onOutcome: (outcome) => {
      void queries.refresh(['card']);
      if (outcome.status === 'rejected') return showCardError(outcome.error);
      const result =
        outcome.status === 'accepted' ? { orderId: outcome.reply.id } : ({ isUnknown: true } as const);
      // False if nothing was paid, or if the user has opened another page meanwhile. A message then reports the outcome.
      const isResultOpened = mayHaveSucceeded(outcome) && form.leaveFor('QuickBuyCryptoResult', result);
      if (!isResultOpened)
        reportOutcome(
          outcome.status === 'accepted' ? $st(orderStates[outcome.reply.status].title) : undefined,
        )(outcome);
      else if (outcome.status === 'accepted' && outcome.isEarlier) toast($st('change_earlier'), 6000);
    },
  });
};
