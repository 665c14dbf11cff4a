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
 * is stored on the device. Changes with two requests have two follow-ups: after the old position was closed, `futures.reverse`
 * opens the opposite one, which `futures.openReversed` then reports. "Guards" are a take-profit and stop-loss.
 */
const handlers: FollowUpHandlers = {
  'bot.basketCoins': () =>
    bot(async () => (await import('@/bot/change/basket/changeBasket')).basketCoinsFollowUp),
  'bot.removedStop': () =>
    bot(async () => (await import('@/bot/change/stops/sendWithoutStop')).removedStopFollowUp),
  'earn.reinvest': () => earn(async () => (await import('@/earn/money/reinvest')).reinvestFollowUp),
  'futures.edit': () =>
    futures(async () => (await import('@/futures/orders/replaceOrder')).editOrderFollowUp),
  'futures.editTrigger': () =>
    futures(async () => (await import('@/futures/orders/replaceTriggerOrder')).editTriggerOrderFollowUp),
  'futures.exits': () => futures(async () => (await import('@/futures/exits/exitsFollowUp')).exitsFollowUp),
  'futures.guards': () =>
    futures(async () => (await import('@/futures/orders/replaceOrder')).exitsFollowUpOfEdit),
  'futures.openReversed': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeManual')).openedFollowUp),
  'futures.openReversedOneClick': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeOneClick')).openedOneClickFollowUp),
  'futures.partExits': () =>
    futures(async () => (await import('@/futures/exits/partExitsFollowUp')).partExitsFollowUp),
  'futures.replacedExit': () =>
    futures(async () => (await import('@/futures/exits/replacedExit')).replacedExitFollowUp),
  'futures.reverse': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeManual')).reversalFollowUp),
  'futures.reverseOneClick': () =>
    futures(async () => (await import('@/futures/reverse/openOppositeOneClick')).reverseOneClickFollowUp),
  'futures.triggerGuards': () =>
    futures(async () => (await import('@/futures/orders/replaceTriggerOrder')).exitsFollowUpOfTriggerEdit),
  'spot.edit': () => spot(async () => (await import('@/spot/orders/editSpotOrder')).editSpotFollowUp),
  'spot.editedOrder': () =>
    spot(async () => (await import('@/spot/orders/editSpotOrder')).editedSpotOrderFollowUp),
  'spot.sellLater': () =>
    spot(async () => (await import('@/spot/screens/quickTrade/sellLaterFollowUp')).sellLaterFollowUp),
  'wallet.sell': () => wallet(async () => (await import('@/wallet/moveToUS/sellCoin')).saleFollowUp),
};

/** Reports requests without a response, and runs their next steps, also those from before the app was closed. Called once. */
export const resumeFollowUps = () => trackRequests(handlers).subscribe();
