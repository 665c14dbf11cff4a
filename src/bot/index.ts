// What the rules of bots offer to other areas.

export { CM_FSAMinReduce } from './arbitrage/coinMargined';
export { checkCoinsTransferInfo } from './arbitrage/request';
export { queryFSAMaxMarginWithDrawn, queryMinAmount } from './arbitrage/rules';
export { useDelistConfig } from './futuresGrid/orderMode';
export { getCMCloseBotStatsText } from './futuresGrid/position/close';
export { checkGridFuturesExceedingCloseOrderBV, useQuoteToUInfo } from './futuresGrid/position/investRange';
export { useGFLockedOrderBasicInfo } from './futuresGrid/records/lockedGrid';
export { useGridV4FuturesRecommendAI } from './futuresGrid/requests/suggestions';
export { gridMinAddPosition } from './grid/questions';
export { queryWarningMaxAmount } from './orderSize/bookAdvice';
export { groupOf } from './outsideFutures/margin';
export { useBinanceLeverageConfig } from './outsideFutures/useBinanceLeverageConfig';
export { sRModifySlippage, srRecommendSlippage } from './rebalance/slippage';
