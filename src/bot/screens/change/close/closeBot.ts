import { defer, EMPTY, finalize, from, map, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { cancelSingleOrder, tellClosing } from '@/bot/change/close/closeRequest';
import { closeObstacle, closingOf } from '@/bot/change/close/closings';
import { gainOf } from '@/bot/detail/profits';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { refreshBots } from '@/bot/live/botOrders';
import { valuedBot } from '@/bot/live/valuedBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { showPicture } from '@/bot/screens/share/gotoOrderShareProImp';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { Log } from '@/network/log/Log';
import type { CloseAnswer } from './confirmClose';
import type { Closed } from './showClosed';

/** The two positions of a hedge can't be closed meanwhile. */
const isMaintainedHedge = ({ base, quote, exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder) =>
  hedge !== undefined &&
  SymbolMaintainUtils.showMaintainSheetIfNeed({
    symbol: SymbolDataProvider.getSymbol(base, quote),
    $st,
  });

const askHow = (bot: ExchangeOrder, side?: HedgeSide) => {
  if (isMaintainedHedge(bot)) return EMPTY;
  ProgressHud.show();
  return closeObstacle(bot).pipe(
    finalize(ProgressHud.dismiss),
    switchMap((obstacle) => {
      if (!obstacle?.isFinal)
        return defer(() => from(import('./confirmClose'))).pipe(
          switchMap(({ confirmClose }) => confirmClose(bot, { warning: obstacle?.text, side })),
        );
      toast(obstacle.text, 4000);
      return EMPTY;
    }),
  );
};

/** What its user is told once it closes; nothing where there is nothing to tell, or where it runs on for a while. */
const closedOf = (tapped: ExchangeOrder, { choice, returned, rows }: CloseAnswer, side?: HedgeSide) => {
  if (closingOf(tapped.orderType).endsByTerm || !(returned || rows.length)) return undefined;
  const bot = valuedBot(tapped.id).read() ?? tapped;
  const hasGained = !side && (gainOf(bot)?.profit ?? 0) > 0;
  const onShare = hasGained ? () => showPicture(bot, $st('share_guide_close_order_title')) : undefined;
  return { bot, side, way: choice, returned, rows, onShare };
};

/** Closes a running bot, after the user has seen what they get for it; or one `side` of a hedge, whose other one goes on. */
export const closeBot = (bot: ExchangeOrder, side?: HedgeSide) => {
  Log.i('bot', `[bot order list] close order: ${bot.id}`);
  let closed: Closed | undefined;
  void cancelSingleOrder(bot, {
    side,
    choose: () =>
      askHow(bot, side).pipe(
        map((answer) => {
          // Afterwards its record no longer holds anything.
          if (answer) closed = closedOf(bot, answer, side);
          return answer && answer.choice;
        }),
      ),
    tell: (end) => {
      const told = closed;
      if (end.end !== 'accepted' || !told) return tellClosing(end);
      refreshBots();
      void import('./showClosed').then(
        ({ showClosed }) => showClosed(told),
        // Without the sheet, its user still has to hear that the bot closes.
        () => tellClosing(end),
      );
    },
  });
};
