// What the rules of bots offer to other areas.

export { checkCoinsTransferInfo } from './arbitrage/request';
export { queryFSAMaxMarginWithDrawn, queryMinAmount } from './arbitrage/rules';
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
export { parseAmountSupportTrading } from './orderSize/parse';
export { groupOf } from './outsideFutures/margin';
export {
  getMomentumPeriodItems,
  getMomentumThresholdRorItems,
  getThresholdRatioItems,
} from './rebalance/options';
export { sRModifySlippage, srRecommendSlippage } from './rebalance/slippage';
