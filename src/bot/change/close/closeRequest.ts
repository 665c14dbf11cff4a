import { filter, map, type Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { isClosing } from '@/bot/card/botState';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { botLockKey } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import { withProgress } from '@/bot/change/withProgress';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { change } from '@/change/change';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertIfUserNeedSubmitText as askExpertForNote } from '@/component/alert/AlertIfUserNeedSubmitText';
import { enableCloseMarketPreset as canWaitForMarket } from '@/market/catalogue/maintenance/closedMarketPreset';
import { report } from '@/network/report/analytics';
import { type Fields, hosts, omitEmptyFields, sendChange } from '@/network/request/requests';
import { reportClosing } from './closingOutcome';
import { closingPreconditionOf } from './closingPrecondition';
import { closingOf } from './closings';
import { closingSheetOf } from './closingSheet';

/** Whether a bot, or one grid of a hedge, is closing or has closed. */
export const isClosingOrClosed = (bot: ExchangeOrder, side?: HedgeSide) =>
  !bot.isRunning ||
  isClosing(bot) ||
  (side !== undefined && !bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning);

/** Whether the record of a closed bot proves that its coins were sold or kept as the user chose. */
const isClosedAsChosen = (bot: ExchangeOrder, closedBot: ExchangeOrder, closeMode?: BotOrderCloseModel) => {
  const hadChoice = closeMode !== undefined && closingSheetOf(bot).options.length > 1;
  if (!hadChoice) return true;
  // Only the records of newer spot grids contain it. For all others, it is undefined, so there is no proof.
  const recordedMode = gridSinceV4(closedBot)?.close_sell_model;
  return recordedMode === closeMode;
};

/** Emits the id of the bot. Closing a group closes all of its bots. */
const requestClose = (bot: ExchangeOrder, options: Fields, requestId: string): Observable<string> =>
  kindOf(bot.orderType)?.service.isGroup
    ? sendChange(`${hosts().tradingBotApiHost}/order_group/${bot.id}/cancel/`, options, {
        once: requestId,
      }).pipe(map(() => bot.id))
    : cancelOrderObservable(bot, options, requestId);

/** Reports a closed bot to analytics. */
const trackClosing = ({ orderType, symbol }: ExchangeOrder) => {
  if (closingOf(orderType).isReported) report(`fw_sig_closed_${orderType}`);
  // While the pair's market is closed, this counts as cancelling a bot that waits for the market to open.
  if (canWaitForMarket({ symbol: { symbol }, botType: orderType }))
    report('futures_bot_ustoken_preorder_canceled', { source: 'app' });
};

interface CloseOptions {
  /** Closes only one grid of a hedge. */
  side?: HedgeSide;
  /** Asks what to do with the coins. Emits undefined if the bot offers no choice. False cancels the closing. */
  choose?: () => Observable<BotOrderCloseModel | undefined | false>;
  /** Asks leaders for a note to their followers. */
  askCloseNote?: () => Observable<string | undefined>;
  /** Replaces the default message. */
  onOutcome?: (outcome: ChangeOutcome<string>) => void;
}

/**
 * Asks a leader for an optional note to the followers. For a single bot, the button says "Continue", as the closing sheet follows.
 * Several bots are closed immediately, so the button says that.
 */
export const askLeaderNote = ({ areSeveral = false } = {}) =>
  askExpertForNote(accountInfo.read().isKol ?? false, {
    text: $st('bot_close_note_text'),
    go: $st(areSeveral ? 'bot_close_note_go' : 'word_continue'),
  });

/**
 * Closes a running bot or group, and sells or keeps the coins as the user chose. `bot` is the record that the user saw. The name is
 * the servers' term: they call a bot an order, and closing it cancelling.
 */
export const cancelSingleOrder = (
  bot: ExchangeOrder,
  { choose, side, askCloseNote = () => askLeaderNote(), onOutcome = reportClosing }: CloseOptions = {},
) =>
  change({
    lockKey: botLockKey(bot),
    kind: 'bot.close',
    choice: { id: bot.id, side },
    precondition: closingPreconditionOf(bot, side),
    steps: async (_, { askUser, send }) => {
      const closing = closingOf(bot.orderType);
      // Asked before `choose`, whose sheet shows the expected payout: this changes with the price, so nothing may delay the request
      // after the user has confirmed it.
      const close_note = closing.asksForNote ? await askUser(askCloseNote()) : undefined;
      const closeMode = choose && (await askUser(choose()));
      const options = omitEmptyFields({
        ...closing.fields(botOrders.get(bot.id) ?? bot, closeMode, side),
        close_note,
      });
      const idOrClosedBot = await send<string | ExchangeOrder>(
        (requestId) => withProgress(requestClose(bot, options, requestId)),
        // If the response is lost, the result is the record of the bot, once it is closing or has closed.
        () => readBot(bot).pipe(filter((latest) => latest !== undefined && isClosingOrClosed(latest, side))),
      );
      const wasResponseLost = typeof idOrClosedBot !== 'string';
      // In that case, another device or a stop may have closed the bot, and done something else with its coins.
      if (wasResponseLost && !isClosedAsChosen(bot, idOrClosedBot, closeMode))
        throw new AlreadyDoneError($st('bot_order_cancel_fail_by_order_canceled_already'));
      trackClosing(bot);
      return bot.id;
    },
    onOutcome,
  });
