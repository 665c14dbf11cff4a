// What trading offers to the other areas.
export { useBotOrder, useLiveBots } from './live/botOrders';
export { paginationAutoFetchMore, PaginationAutoFetchMoreScene } from './bots/paginationAutoFetchMore';
export { kindsOfBatch, ProfitBatchExtractor } from './bots/profitBatch';
export {
  FSA_ORDER_TYPES_ARR,
  MULTI_COIN_ORDER_TYPES_ARR,
  OrderUtils,
  useMTSymbol,
  useMultiMTSymbols,
  useSCSymbol,
  useSRSymbols,
} from './bots/botSymbols';
export { isFinalDeposit } from './deposits/coinDeposits';
export { ErrorNotGetAccessToken, ErrorNotGetUserId, TradeTokenType } from './key/keyResolver';
export {
  checkMarketSupportSwap,
  getBotSupportMarketList,
  getSupportAIShocksMarketList,
  getSupportedMarketList,
  isTradeSupported,
  mergeCloudMarketDescInfo,
} from './markets/marketSupport';
export { TradeUtils } from './orders/TradeUtils';
export { isFinancialBotGroupOrder } from './profit/groupProfit';
export { _calcTotalCostByEarnBase } from './profit/spotGridProfit';
export {
  changeBotTriggerPrice,
  getIsInviteOnly,
  getOrderInfoByShareId,
  getShareUriBySharedId,
  GridV4FuturesShareRatio,
  ShareRatioUtils,
  tpslAvailableCheck,
} from './sharing/sharedBots';
export { BotTransferUtils } from './sharing/transferAssets';
export { createWebTradeAPIWithApiKeyInfo } from './TradeAPIImpl';
export { useTradeAPI } from './useTradeAPI';
