import { loadTexts } from '@/base/texts/loadTexts';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';

/** Loads the texts of the handler's area, too: follow-ups show messages and questions. */
const withTexts =
  (area: 'bot' | 'earn' | 'futures' | 'spot' | 'wallet') =>
  async <Handler>(load: () => Promise<Handler>) =>
    (await Promise.all([load(), loadTexts(area)]))[0];
const bot = withTexts('bot');
const earn = withTexts('earn');
const futures = withTexts('futures');
const spot = withTexts('spot');
const wallet = withTexts('wallet');

/**
 * A follow-up is the next step after an accepted request, such as the new order after the cancellation of an edited one. Its kind
 * is stored on the device, so it can't be renamed: "exits" and "guards" are both a take-profit and stop-loss.
 */
const handlers: FollowUpHandlers = {
  'bot.basketCoins': () =>
    bot(async () => (await import('@/bot/change/basket/changeBasket')).basketCoinsFollowUp),
  'bot.removedStop': () =>
    bot(async () => (await import('@/bot/change/stops/sendWithoutStop')).removedStopFollowUp),
  'earn.reinvest': () => earn(async () => (await import('@/earn/money/reinvest')).reinvestFollowUp),

  // Sets the take-profit and stop-loss of a new order.
  'futures.exits': () => futures(async () => (await import('@/futures/exits/exitsFollowUp')).exitsFollowUp),
  // An edited order is cancelled. `edit` then places the new order, and `guards` sets the old take-profit and stop-loss for it.
  'futures.edit': () =>
    futures(async () => (await import('@/futures/orders/replaceOrder')).newOrderFollowUpOfEdit),
  'futures.guards': () =>
    futures(async () => (await import('@/futures/orders/replaceOrder')).exitsFollowUpOfEdit),
  // The same two steps for trigger orders.
  'futures.editTrigger': () =>
    futures(async () => (await import('@/futures/orders/replaceTriggerOrder')).newOrderFollowUpOfTriggerEdit),
  'futures.triggerGuards': () =>
    futures(async () => (await import('@/futures/orders/replaceTriggerOrder')).exitsFollowUpOfTriggerEdit),
  // Cancels a take-profit or stop-loss after the user has replaced it.
  'futures.replacedExit': () =>
    futures(async () => (await import('@/futures/exits/replacedExit')).replacedExitFollowUp),
  // After a part of a position was closed: cancels the exits that could close too much of the rest.
  'futures.partExits': () =>
    futures(async () => (await import('@/futures/exits/partExitsFollowUp')).partExitsFollowUp),
  // A reversed position is closed. `reverse` then opens the opposite one, and `openReversed` reports it.
  'futures.reverse': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeManual')).offerOppositeFollowUp),
  'futures.openReversed': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeManual')).reportOppositeFollowUp),
  'futures.reverseOneClick': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeOneClick')).offerOppositeFollowUp),
  'futures.openReversedOneClick': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeOneClick')).reportOppositeFollowUp),

  // An edited order is cancelled. `edit` then places the new order, and `editedOrder` reports it.
  'spot.edit': () => spot(async () => (await import('@/spot/orders/editSpotOrder')).offerReplacementFollowUp),
  'spot.editedOrder': () =>
    spot(async () => (await import('@/spot/orders/editSpotOrder')).reportReplacementFollowUp),
  'spot.sellLater': () =>
    spot(async () => (await import('@/spot/screens/quickTrade/sellLaterFollowUp')).sellLaterFollowUp),
  'wallet.sell': () => wallet(async () => (await import('@/wallet/moveToUS/saleFollowUp')).saleFollowUp),
};

/** Reports requests without a response, and runs their next steps, also those from before the app was closed. Called once. */
export const resumeFollowUps = () => trackRequests(handlers).subscribe();
