// What trading offers to the other areas.
export * from './botTerms';
export * from '@/base/trade/orderTypes';
export { AssetAPIImpl } from './account/assetApi';
export { getBlockExplorerUrl } from './account/blockExplorers';
export {
  DWRecordStatus,
  DWUtils,
  DepositRecordStatus,
  WITHDRAW_REJECT_REASON,
  WithdrawRecordStatus,
} from './account/walletRecords';
export {
  FSA_ORDER_TYPES_ARR,
  MULTI_COIN_ORDER_TYPES_ARR,
  OrderUtils,
  useMTSymbol,
  useMultiMTSymbols,
  useSCSymbol,
  useSRSymbols,
} from './bots/botSymbols';
export { PaginationAutoFetchMoreScene, paginationAutoFetchMore } from './bots/paginationAutoFetchMore';
export { ProfitBatchExtractor } from './bots/profitBatch';
export { TradingBotResConvertUtils } from './bots/TradingBotResConvertUtils';
export { useProfitBatchExtractor } from './bots/useProfitBatchExtractor';
export { changeSpotPageSymbol } from './choices/tradePage';
export { isFinalDeposit } from './coinDeposits';
export { ErrorNotGetAccessToken, ErrorNotGetUserId, TradeTokenType } from './keyResolver';
export { botOrders, botQuestions, useBotOrder, useLiveBots } from './live/botOrders';
export { useValuedBot } from './live/valuedBots';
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
  GridV4FuturesShareRatio,
  ShareRatioUtils,
  changeBotTriggerPrice,
  getIsInviteOnly,
  getOrderInfoByShareId,
  getShareUriBySharedId,
  tpslAvailableCheck,
} from './sharing/sharedBots';
export { BotTransferUtils } from './sharing/transferAssets';
export { _getExchangeApiKeyInfoWithMarket, createWebTradeAPIWithApiKeyInfo } from './TradeAPIImpl';
export { useTradeAPI } from './useTradeAPI';
