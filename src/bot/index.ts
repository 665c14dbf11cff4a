// What the rules of bots offer to other areas.

export { CM_FSAMinReduce } from './arbitrage/coinMargined';
export { queryFSAMaxMarginWithDrawn } from './arbitrage/rules';
export { gridMinAddPosition } from './grid/questions';
export { groupOf } from './outsideFutures/margin';
export { useBinanceLeverageConfig } from './outsideFutures/useBinanceLeverageConfig';
export { sRModifySlippage, srRecommendSlippage } from './rebalance/slippage';
