import { StackActions } from '@react-navigation/native';
import { map } from 'rxjs';
import { navigationContainerRef } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { Outdated } from '@/change/checks';
import { conversionSlack, isFarPrice } from '@/change/priceMoves';
import { priceNow } from '@/change/priceNow';
import { tellEnd } from '@/change/tellEnd';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { type CardPurchase, findCardOrder, getCardPrice, payByCard } from '@/wallet/cardPurchase/cardService';
import { refusalToast } from './cardRefusals';
import { orderStates } from './orderStates';

/** One payment at a time. */
export const payingByCard = 'card/purchase';

/**
 * Charges the card once, unless coins cost more by now than the `price` that its user has seen. What became of it takes the
 * place of the page that could pay again.
 */
export const payForCoins = (purchase: CardPurchase, price: string) =>
  change({
    thing: payingByCard,
    what: 'pay',
    choice: purchase,
    steps: async (choice, { check, send }) => {
      await check(() =>
        priceNow(getCardPrice(choice.coin, choice.fiat)).pipe(
          map((latest) => {
            if (isFarPrice('BUY', latest, price, conversionSlack)) throw new Outdated();
          }),
        ),
      );
      return send(
        (id) => payByCard(choice, id),
        (sent) => findCardOrder(choice, sent),
      );
    },
    tell: (end) => {
      void queries.refresh(['card']);
      if (end.end === 'refused') refusalToast(end.error);
      else if (navigationContainerRef.getCurrentRoute()?.name === 'QuickBuyCryptoChooseCard') {
        if (end.end === 'accepted' && end.isEarlier) toast($st('change_earlier'), 6000);
        navigationContainerRef.dispatch(
          StackActions.replace(
            'QuickBuyCryptoResult',
            end.end === 'accepted' ? { orderId: end.reply.id } : { isUnknown: true },
          ),
        );
      } else tellEnd(end.end === 'accepted' ? $st(orderStates[end.reply.status].title) : undefined)(end);
    },
  });
