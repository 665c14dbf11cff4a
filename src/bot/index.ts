// What the rules of bots offer to other areas.

export { CM_FSAMinReduce } from './arbitrage/coinMargined';
export { checkCoinsTransferInfo } from './arbitrage/request';
export { queryFSAMaxMarginWithDrawn, queryMinAmount } from './arbitrage/rules';
export { type RoundOrder } from './detail/rounds';
export {
  getGridHedgeFuturesTpSlTrendInfo,
  useGHFOrderCloseInfo,
  useGHFOrderDetailInfo,
} from './futuresGrid/hedge/hedgeSides';
export { useTrendOrderForUI } from './futuresGrid/hedge/legRows';
export { isPureCMModeByOrder, useDelistConfig } from './futuresGrid/orderMode';
export { getCMCloseBotStatsText } from './futuresGrid/position/close';
export {
  checkGridFuturesExceedingCloseOrderBV,
  processOriginInvestRange,
  useQuoteToUInfo,
} from './futuresGrid/position/investRange';
export { processLiquiPriceDisplay } from './futuresGrid/position/liquidationText';
export { useGFLockedOrderBasicInfo } from './futuresGrid/records/lockedGrid';
export { trendToTrendTab, useGridV4FuturesRecommendAI } from './futuresGrid/requests/suggestions';
export { heldInvestment } from './grid/adjust';
export { queryGridV3MaxCount, realMaxGridCount } from './grid/count';
export { profitPerGridText } from './grid/profitPerGrid';
export {
  calcuPairInvest,
  gridMaxPerVolume,
  gridMinAddPosition,
  gridTradeLimit,
  useMinInvest,
} from './grid/questions';
export { useLeverageRates } from './loanGrid/request';
export { useMTGMultiMinInvest } from './martingale/multiMinimum';
export { queryWarningMaxAmount } from './orderSize/bookAdvice';
export { parseAmountSupportTrading } from './orderSize/parse';
export { groupOf } from './outsideFutures/margin';
export { useBinanceLeverageConfig } from './outsideFutures/useBinanceLeverageConfig';
export {
  getMomentumPeriodItems,
  getMomentumThresholdRorItems,
  getThresholdRatioItems,
} from './rebalance/options';
export { sRModifySlippage, srRecommendSlippage } from './rebalance/slippage';
