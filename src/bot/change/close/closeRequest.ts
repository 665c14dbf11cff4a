import { filter, map, type Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { isClosing } from '@/bot/card/botState';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { botLockKey } from '@/bot/change/changeBot';
import { defineBotChange, readBot } from '@/bot/change/readBot';
import { withProgress } from '@/bot/change/withProgress';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { activeSidesOf } from '@/bot/futuresGrid/hedge/activeSides';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { kindOf } from '@/bot/kinds/kinds';
import { botOrders, refreshBots } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV4 } from '@/bot/read/newerGrids';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { AlertIfUserNeedSubmitText as askExpertForNote } from '@/component/alert/AlertIfUserNeedSubmitText';
import { toast } from '@/component/toast/toast';
import { enableCloseMarketPreset as canWaitForMarket } from '@/market/catalogue/maintenance/closedMarketPreset';
import { report } from '@/network/report/analytics';
import { type Fields, hosts, omitEmptyFields, sendChange } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { closingOf } from './closings';
import { closingSheetOf, loanEndOf } from './closingSheet';

/** Whether a bot, or one grid of a hedge, is closing or has closed. */
export const isClosingOrClosed = (bot: ExchangeOrder, side?: HedgeSide) =>
  !bot.isRunning ||
  isClosing(bot) ||
  (side !== undefined && !bot.exchangeGridV4FuturesHedgeGridOrder?.[side]?.isRunning);

/**
 * Whether the record of a closed bot proves that it did with its coins what the user chose. Another device or a stop can have
 * closed it with another choice. Only newer spot grids record this.
 */
const isClosedAsChosen = (bot: ExchangeOrder, closed: ExchangeOrder, closeMode?: BotOrderCloseModel) =>
  closeMode === undefined ||
  closingSheetOf(bot).options.length < 2 ||
  gridSinceV4(closed)?.close_sell_model === closeMode;

const closingErrorText = (error: unknown): string => {
  const { code = 0, message = '', data = {} } = isRecord(error) ? error : {};
  return ParseErrorUtils.parseOrderCancelError(
    { code: Number(code), message: String(message), data: isRecord(data) ? data : {} },
    textByDynamicId,
  );
};

/** Error codes for closing a bot that has already closed. */
const alreadyClosedCodes: ReadonlySet<unknown> = new Set([-8, -2011]);
/** Whether a bot had already closed, by a stop or from another device. */
export const wasAlreadyClosed = (outcome: ChangeOutcome): boolean =>
  outcome.status === 'rejected' &&
  (outcome.error instanceof AlreadyDoneError ||
    (isRecord(outcome.error) && alreadyClosedCodes.has(outcome.error.code)));

/** Shows the outcome to the user. */
export const reportClosing = (outcome: ChangeOutcome<string>) => {
  refreshBots();
  if (wasAlreadyClosed(outcome)) toast($st('bot_order_cancel_fail_by_order_canceled_already'));
  else if (outcome.status === 'rejected') toast(closingErrorText(outcome.error));
  else reportOutcome($st('order_cancel_success'))(outcome);
};

/** Closing a group closes all of its bots. */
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

/** Optional note of a leader. For a single bot the closing sheet follows; for several, the answer starts the closing. */
export const askLeaderNote = ({ areSeveral = false } = {}) =>
  askExpertForNote(accountInfo.read().isKol ?? false, {
    text: $st('bot_close_note_text'),
    go: $st(areSeveral ? 'bot_close_note_go' : 'word_continue'),
  });

/** The parts that close with a bot: the bots of a group, or the running grids of a hedge. */
const closingPartsOf = (bot: ExchangeOrder): (string | undefined)[] =>
  bot.exchangeGroupOrder?.group_sub_order_types.map(({ hm_order_id: id }) => id) ?? activeSidesOf(bot);

/**
 * What must be unchanged since the user saw the closing sheet. `undefined` for most bots, as they close with all that they hold by
 * then.
 */
const closingStateOf = (bot: ExchangeOrder, seenParts: readonly (string | undefined)[], side?: HedgeSide) => {
  // A loan that has been renewed in the meantime returns the money a whole term later.
  const loanEnd = loanEndOf(bot);
  if (loanEnd) return { status: loanEnd };
  const hasParts = kindOf(bot.orderType)?.service.isGroup || bot.exchangeGridV4FuturesHedgeGridOrder;
  if (!hasParts) return undefined;
  const parts = closingPartsOf(bot);
  // A single grid of a hedge only closes while both are running, as closing the last one ends the bot.
  if (side) return { status: parts.length === hedgeSides.length };
  // Another device can have added a part, which would close, too. Parts that closed or left the group don't matter.
  return { status: parts.every((part) => seenParts.includes(part)) };
};

const preconditionOf = (displayed: ExchangeOrder, side?: HedgeSide) => {
  const seenParts = closingPartsOf(displayed);
  const createPrecondition = defineBotChange(
    (bot) => closingStateOf(bot, seenParts, side),
    ({ precondition }) => precondition,
  );
  return createPrecondition(displayed);
};

/** Closes a running bot, and sells or keeps its coins as the user chose. `bot` is the record that the user saw. */
export const cancelSingleOrder = (
  bot: ExchangeOrder,
  { choose, side, askCloseNote = () => askLeaderNote(), onOutcome = reportClosing }: CloseOptions = {},
) =>
  change({
    lockKey: botLockKey(bot),
    kind: 'bot.close',
    choice: { id: bot.id, side },
    precondition: preconditionOf(bot, side),
    steps: async (_, { askUser, send }) => {
      const closing = closingOf(bot.orderType);
      // Asked first, so that the request directly follows the confirmation of the payout.
      const close_note = closing.asksForNote ? await askUser(askCloseNote()) : undefined;
      const closeMode = choose && (await askUser(choose()));
      const options = omitEmptyFields({
        ...closing.fields(botOrders.get(bot.id) ?? bot, closeMode, side),
        close_note,
      });
      // The id from the response. If the response was lost, the record of the closed bot.
      const closed = await send<string | ExchangeOrder>(
        (requestId) => withProgress(requestClose(bot, options, requestId)),
        () => readBot(bot).pipe(filter((latest) => latest !== undefined && isClosingOrClosed(latest, side))),
      );
      if (typeof closed !== 'string' && !isClosedAsChosen(bot, closed, closeMode))
        throw new AlreadyDoneError($st('bot_order_cancel_fail_by_order_canceled_already'));
      trackClosing(bot);
      return bot.id;
    },
    onOutcome,
  });
