import type { HedgePart } from '@/bot/futuresGrid/stops/hedgeStop';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { botSheet, futuresGridSheet } from '../../pieces/openBotSheet';
import type { StopSide } from './stops/stopDraft';

// What a person can do to a running grid. Each opens its sheet, whose code comes with the first tap.

/** More money for a futures grid, or some of its position given back: at once, or at a price. */
export const showFuturesAdd = futuresGridSheet(() => import('./position/FuturesAdd'), 600);
export const showFuturesReduce = futuresGridSheet(() => import('./position/FuturesReduce'), 640);
export const showLeverage = futuresGridSheet(() => import('./position/Leverage'), 460);
export const showFuturesPause = futuresGridSheet(() => import('./pause/FuturesPause'), 540);
/** The money of a hedge, on which both of its grids stand. */
export const showHedgeMoney = botSheet<{ way: 'addMargin' | 'takeProfit' }>(
  () => import('./margin/HedgeMoney'),
  500,
);
/** Another range for a futures grid. */
export const ShowGridFuturesAPTrading = futuresGridSheet(() => import('./adjust/GridFuturesAdjust'), 580);
/** Its profit becomes investment. */
export const showReinvestmentSheet = futuresGridSheet(
  () => import('./reinvest/GridFuturesReinvestmentSheet'),
  540,
);
/** Its profit goes to the account. */
export const ShowGridFuturesProfitRelease = futuresGridSheet(() => import('./withdraw/WithdrawProfit'), 500);
export const showMarginSettingSheet = futuresGridSheet(() => import('./margin/MarginSettingSheet'), 560);
/** Its take-profit, or its stop-loss. */
export const ShowGridFuturesSLTPTradingSheet = futuresGridSheet<{ side: StopSide }>(
  () => import('./stops/RunningStop'),
  560,
);
/** That of a hedge grid, or of one of its two grids. */
export const showHedgeStop = botSheet<{ side: StopSide; of: HedgePart }>(
  () => import('./stops/HedgeStop'),
  560,
);
export const ShowGridFuturesResumePosition = futuresGridSheet(
  () => import('./pause/GridFuturesResumePositionContainer'),
  500,
);
const showTriggerPrice = futuresGridSheet(() => import('./trigger/GridFuturesEditTriggerPrice'), 440);
/** The price for which a futures grid waits. */
export const useGridFuturesEditTriggerPriceSheet =
  ({ order }: { order: ExchangeOrder }) =>
  () =>
    showTriggerPrice(order);
/** Has a futures grid begin at once, without waiting for its price. */
export const showGridFuturesStartNow = futuresGridSheet(
  () => import('./trigger/GridFuturesConditionStartNowClearTpslSheet'),
  360,
);

/** The profit of a spot grid goes to the account. */
export const showGridProfitRelease = botSheet(() => import('./release/GridProfitRelease'), 480);
/** What can be done once the price has left a spot grid's range. */
export const showGridRangeOut = botSheet(() => import('./outOfRange/GridRangeOutSheet'), 420);
export const showGridAPTrading = botSheet(() => import('./outOfRange/GridAPTrading'), 560);
export const showGridOrderResume = botSheet(() => import('./pause/GridOrderResume'), 380);
const showPrice = botSheet<{ type: ChangeTriggerPriceType }>(() => import('./stops/SpotStop'), 420);
const showStop = botSheet<{ side: StopSide }>(() => import('./stops/GridStop'), 560);
/** Where a spot grid begins or ends. The newest ones can also end by their profit. */
export const showSpotGridStop = (order: ExchangeOrder, { type }: { type: ChangeTriggerPriceType }) => {
  if (!order.exchangeGridV5Order || type === ChangeTriggerPriceType.triggerPrice) showPrice(order, { type });
  else showStop(order, { side: type === ChangeTriggerPriceType.stopProfit ? 'tp' : 'sl' });
};

const showProfitInfo = futuresGridSheet<{ about: 'grid' | 'position' }>(
  () => import('./info/ProfitInfo'),
  460,
);
/** What a futures grid has earned by its trades. */
export const ShowGridFuturesReleaseInfo = (order: ExchangeOrder) => showProfitInfo(order, { about: 'grid' });
/** What its position would bring now. */
export const ShowGridFuturesUnRealizedProfitInfoInfo = (order: ExchangeOrder) =>
  showProfitInfo(order, { about: 'position' });
/** Which figures the cards of futures grids show. */
export const showCardFields = () => openLazySheet(() => import('./info/CardFieldsSheet'), {}, 620);

export { cancelWaiting } from './position/cancelWaiting';
