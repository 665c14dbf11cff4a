import { startWith } from 'rxjs';
import { loadTexts } from '@/base/texts/loadTexts';
import { type FollowUpHandlers, resumeFollowUps as resumeStored } from '@/change/recovery/followUps';
import { userChange$ } from '@/network/user/userChange';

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
 * By kind of follow-up, as stored on the device. Edits and reversals have two: `futures.reverse` runs once the old position has
 * ended, `futures.openReversed` once the new one is placed. "Guards" are a take-profit and stop-loss.
 */
const handlers: FollowUpHandlers = {
  'bot.basketCoins': () =>
    bot(async () => (await import('@/bot/change/basket/changeBasket')).basketCoinsFollowUp),
  'bot.removedStop': () =>
    bot(async () => (await import('@/bot/change/stops/sendWithoutStop')).removedStopFollowUp),
  'earn.reinvest': () => earn(async () => (await import('@/earn/money/reinvest')).reinvestFollowUp),
  'futures.edit': () => futures(async () => (await import('@/futures/orders/editOrder')).editOrderFollowUp),
  'futures.editTrigger': () =>
    futures(async () => (await import('@/futures/orders/editTriggerOrder')).editTriggerOrderFollowUp),
  'futures.exits': () => futures(async () => (await import('@/futures/exits/exitsFollowUp')).exitsFollowUp),
  'futures.guards': () =>
    futures(async () => (await import('@/futures/orders/editOrder')).exitsFollowUpOfEdit),
  'futures.openReversed': () =>
    futures(async () => (await import('@/futures/reverse/reverseManual')).openedFollowUp),
  'futures.openReversedOneClick': () =>
    futures(async () => (await import('@/futures/reverse/reverseOneClick')).openedOneClickFollowUp),
  'futures.partExits': () =>
    futures(async () => (await import('@/futures/exits/partExitsFollowUp')).partExitsFollowUp),
  'futures.replacedExit': () =>
    futures(async () => (await import('@/futures/exits/replacedExit')).replacedExitFollowUp),
  'futures.reverse': () =>
    futures(async () => (await import('@/futures/reverse/reverseManual')).reversalFollowUp),
  'futures.reverseOneClick': () =>
    futures(async () => (await import('@/futures/reverse/reverseOneClick')).reverseOneClickFollowUp),
  'futures.triggerGuards': () =>
    futures(async () => (await import('@/futures/orders/editTriggerOrder')).exitsFollowUpOfTriggerEdit),
  'spot.edit': () => spot(async () => (await import('@/spot/orders/editSpotOrder')).editSpotFollowUp),
  'spot.editedOrder': () =>
    spot(async () => (await import('@/spot/orders/editSpotOrder')).editedSpotOrderFollowUp),
  'spot.sellLater': () =>
    spot(async () => (await import('@/spot/screens/quickTrade/sellLaterFollowUp')).sellLaterFollowUp),
  'wallet.sell': () => wallet(async () => (await import('@/wallet/moveToUS/sellCoin')).saleFollowUp),
};

/**
 * Runs the follow-ups of requests from before the app was closed, such as the order that opens a reversed position. Called once:
 * it repeats this at each sign-in.
 */
export const resumeFollowUps = () =>
  userChange$.pipe(startWith(undefined)).subscribe(() => void resumeStored(handlers).catch(() => {}));
