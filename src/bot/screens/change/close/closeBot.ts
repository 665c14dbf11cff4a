import { defer, EMPTY, finalize, from, switchMap, tap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { faceOf } from '@/bot/card/faces';
import { cancelSingleOrder, tellClosing } from '@/bot/change/close/closeRequest';
import { closeTermsOf } from '@/bot/change/close/closeTerms';
import { closeObstacle, closingOf } from '@/bot/change/close/closings';
import { gainOf } from '@/bot/detail/profits';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { latestPrice } from '@/bot/latestPrice';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { botQuestions } from '@/trade_api/live/botOrders';
import { valuedBot } from '@/trade_api/live/valuedBots';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { showPicture } from '../../share/gotoOrderShareProImp';
import type { Closed } from './ClosedSheet';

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

/** What closing a bot brings at the moment of the yes: afterwards its record no longer holds anything. */
const resultOf = (shown: ExchangeOrder, chosen?: BotOrderCloseModel): Closed => {
  const bot = valuedBot(shown.id).read() ?? shown;
  const dollarPrice = Number(latestPrice({ base: bot.quote, quote: 'USDT' }) ?? 0);
  const face = faceOf(bot);
  const total = face?.total?.(bot);
  const hasGained = (gainOf(bot)?.profit ?? 0) > 0;
  return {
    returned: closeTermsOf(bot, { dollarPrice, feeRate: '0' }).ways.find(({ key }) => key === chosen)
      ?.returned,
    rows: [
      ...(face?.figures(bot).filter(({ about }) => about === 'invested') ?? []),
      ...(total ? [total] : []),
    ],
    onShare: hasGained ? () => showPicture(bot, $st('share_guide_close_order_title')) : undefined,
  };
};

/** Closes a running bot, after the user has seen what they get for it; or one `side` of a hedge, whose other one goes on. */
export const closeBot = (bot: ExchangeOrder, side?: HedgeSide) => {
  let result: Closed | undefined;
  void cancelSingleOrder(bot, {
    side,
    choose: () =>
      askHow(bot, side).pipe(
        tap((chosen) => {
          if (chosen !== false && closingOf(bot.orderType).tellsResult) result = resultOf(bot, chosen);
        }),
      ),
    tell: (end) => {
      if (end.end !== 'accepted' || !result) return tellClosing(end);
      void queries.refresh(botQuestions);
      const closed = result;
      void import('./ClosedSheet').then(({ showClosed }) => showClosed(closed));
    },
  });
};
