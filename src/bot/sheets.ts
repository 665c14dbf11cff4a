// Sheets for changing running bots, loaded by name. `screens/change/openers` has functions to open them, which say what each is for.

export const GridFuturesAdjust = () => import('./screens/change/adjust/GridFuturesAdjust');
/** Changes the range and the number of levels of a spot grid. */
export const GridAPTrading = () => import('./screens/change/adjust/GridAPTrading');
export const GridRangeOutSheet = () => import('./screens/change/adjust/GridRangeOutSheet');
export const TrailingSheet = () => import('./screens/change/adjust/TrailingSheet');
/** Only for martingales: limits the prices at which they buy a coin. */
export const PriceRange = () => import('./screens/change/adjust/PriceRange');
export const RoundSignal = () => import('./screens/change/adjust/RoundSignal');
/** Changes the interval, amount and price limit of a recurring plan. */
export const PlanSheet = () => import('./screens/change/adjust/PlanSheet');
export const BasketSheet = () => import('./screens/change/basket/BasketSheet');
export const RuleSheet = () => import('./screens/change/basket/RuleSheet');
export const SlippageSheet = () => import('./screens/change/basket/SlippageSheet');
/** Not a component, but a function that asks for confirmation and closes a bot. */
export const closeBot = () => import('./screens/change/close/closeBot');
export const SellNow = () => import('./screens/change/close/SellNow');
export const CloseSeveral = () => import('./screens/change/close/CloseSeveral');
export const RenameSheet = () => import('./screens/change/describe/RenameSheet');
export const FeeRateSheet = () => import('./screens/change/describe/FeeRateSheet');
export const BotOrderGroup = () => import('./screens/change/group/BotOrderGroup');
export const Leverage = () => import('./screens/change/leverage/Leverage');
export const MoneySheet = () => import('./screens/change/money/MoneySheet');
export const HedgeMoney = () => import('./screens/change/money/HedgeMoney');
export const MarginSettingSheet = () => import('./screens/change/money/MarginSettingSheet');
export const GridFuturesReinvestmentSheet = () =>
  import('./screens/change/money/GridFuturesReinvestmentSheet');
export const WithdrawProfit = () => import('./screens/change/money/WithdrawProfit');
export const ProfitInfo = () => import('./screens/change/money/ProfitInfo');
export const GridProfitRelease = () => import('./screens/change/money/GridProfitRelease');
export const GridProfitReleaseAll = () => import('./screens/change/money/GridProfitReleaseAll');
export const CMFSAAutoSettleConfirm = () => import('./screens/change/money/CMFSAAutoSettleConfirm');
export const AutoReinvest = () => import('./screens/change/money/AutoReinvest');
export const FuturesPause = () => import('./screens/change/pause/FuturesPause');
export const SpotPause = () => import('./screens/change/pause/SpotPause');
export const GridFuturesResumePositionContainer = () =>
  import('./screens/change/pause/GridFuturesResumePositionContainer');
export const GridOrderResume = () => import('./screens/change/pause/GridOrderResume');
export const FuturesAdd = () => import('./screens/change/position/FuturesAdd');
export const FuturesReduce = () => import('./screens/change/position/FuturesReduce');
export const ReducePosition = () => import('./screens/change/position/ReducePosition');
export const ClosePosition = () => import('./screens/change/position/ClosePosition');
export const GridFuturesEditTriggerPrice = () => import('./screens/change/start/GridFuturesEditTriggerPrice');
export const GridFuturesConditionStartNowClearTpslSheet = () =>
  import('./screens/change/start/GridFuturesConditionStartNowClearTpslSheet');
export const QuickenSheet = () => import('./screens/change/start/QuickenSheet');
export const RunningStop = () => import('./screens/change/stops/RunningStop');
export const HedgeStop = () => import('./screens/change/stops/HedgeStop');
export const SpotStop = () => import('./screens/change/stops/SpotStop');
export const GridStop = () => import('./screens/change/stops/GridStop');
export const StopPercent = () => import('./screens/change/stops/StopPercent');
export const CoinsAfterStop = () => import('./screens/change/stops/CoinsAfterStop');
export const CopyStop = () => import('./screens/change/stops/CopyStop');

// Adds the names and props of these sheets to `sheetTable`, which can't import this file.
declare module './change/sheetTable' {
  interface SheetTable {
    table: typeof import('./sheets');
  }
}
