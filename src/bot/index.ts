// What the rules of bots offer to other areas.

export { CM_FSAMinReduce } from './arbitrage/coinMargined';
export { queryFSAMaxMarginWithDrawn } from './arbitrage/rules';
export { useBinanceLeverageConfig } from './outsideFutures/useBinanceLeverageConfig';
export { sRModifySlippage, srRecommendSlippage } from './rebalance/slippage';
