import { defer, EMPTY, finalize, from, map, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { reportClosing, wasAlreadyClosed } from '@/bot/change/close/closingOutcome';
import { closeProblem, closingOf } from '@/bot/change/close/closings';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { refreshBots } from '@/bot/live/botOrders';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showBotPoster } from '@/bot/screens/share/gotoOrderShareProImp';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { Log } from '@/network/log/Log';
import type { ClosedBot } from './showClosed';

/** Shows a sheet and returns true if the positions of a hedge can't be closed because of maintenance. */
const showHedgeMaintenance = ({ base, quote, exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder) =>
  hedge !== undefined &&
  SymbolMaintainUtils.showMaintainSheetIfNeed({
    symbol: SymbolDataProvider.getSymbol(base, quote),
    $st,
  });

const confirmClosing = (bot: ExchangeOrder, side?: HedgeSide) => {
  if (showHedgeMaintenance(bot)) return EMPTY;
  ProgressHud.show();
  return closeProblem(bot).pipe(
    finalize(ProgressHud.dismiss),
    switchMap((problem) => {
      // Only final problems prevent closing. The confirmation shows the others as a warning.
      if (!problem?.isFinal)
        return defer(() => from(import('./confirmClose'))).pipe(
          switchMap(({ confirmClose }) => confirmClose(bot, { warning: problem?.text, side })),
        );
      toast(problem.text, 4000);
      return EMPTY;
    }),
  );
};

/** Data for the sheet after closing. Undefined if the bot continues until the end of its term. */
const closedSheetData = (initialBot: ExchangeOrder, closeMode?: BotOrderCloseModel, side?: HedgeSide) => {
  if (closingOf(initialBot.orderType).runsUntilTermEnd) return undefined;
  const bot = botWithProfit(initialBot.id).read() ?? initialBot;
  // This profit is that of the whole bot. With `side`, only one grid of it is closed.
  const hasProfit = !side && (totalProfitOf(bot)?.profit ?? 0) > 0;
  const onShare = hasProfit ? () => showBotPoster(bot) : undefined;
  return { bot, side, closeMode, onShare };
};

/** Closes a running bot after the user has confirmed the expected payout. With `side`, closes only one grid of a hedge. */
export const closeBot = (bot: ExchangeOrder, side?: HedgeSide) => {
  Log.i('bot', `[bot order list] close order: ${bot.id}`);
  let preparedData: ClosedBot | undefined;
  void cancelSingleOrder(bot, {
    side,
    choose: () =>
      confirmClosing(bot, side).pipe(
        map((confirmation) => {
          // The user has cancelled.
          if (!confirmation) return false;
          // Read before closing, as the record is empty afterwards.
          preparedData = closedSheetData(bot, confirmation.closeMode, side);
          return confirmation.closeMode;
        }),
      ),
    onOutcome: (outcome) => {
      const sheetData = preparedData;
      // This grid of a hedge had already closed. `reportClosing` would say so of the whole bot, whose other grid can still run.
      if (side && wasAlreadyClosed(outcome)) {
        refreshBots();
        return toast($st('bot_close_side_ended', { trend: $st(hedgeSideNames[side]) }));
      }
      // There is no sheet if the request wasn't accepted, or if the bot continues until the end of its term.
      if (outcome.status !== 'accepted' || !sheetData) return reportClosing(outcome);
      refreshBots();
      void import('./showClosed').then(
        ({ showClosed }) => showClosed(sheetData),
        // If the sheet fails to load, a toast reports the outcome.
        () =>
          side
            ? toast($st('bot_close_side_closing', { trend: $st(hedgeSideNames[side]) }))
            : reportClosing(outcome),
      );
    },
  });
};
