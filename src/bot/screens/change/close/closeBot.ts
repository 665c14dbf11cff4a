import { defer, EMPTY, finalize, from, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { cancelSingleOrder, tellClosing } from '@/bot/change/close/closeRequest';
import { closeObstacle, closingOf } from '@/bot/change/close/closings';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import type { End } from '@/component/change/tellEnd';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { showPicture } from '../../share/gotoOrderShareProImp';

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
        return defer(() => from(import('./CloseSheet'))).pipe(
          switchMap(({ confirmClose }) => confirmClose(bot, { warning: obstacle?.text, side })),
        );
      toast(obstacle.text, 4000);
      return EMPTY;
    }),
  );
};

const tellClosed = (bot: ExchangeOrder) => (end: End<string>) => {
  if (end.end !== 'accepted' || !closingOf(bot.orderType).endsWithPicture) return tellClosing(end);
  void queries.refresh(botQuestions);
  showPicture(bot, $st('share_guide_close_order_title'));
};

/** Closes a running bot, after the user has seen what they get for it; or one `side` of a hedge, whose other one goes on. */
export const closeBot = (bot: ExchangeOrder, side?: HedgeSide) =>
  void cancelSingleOrder(bot, { side, choose: () => askHow(bot, side), tell: tellClosed(bot) });
