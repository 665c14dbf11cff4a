// What trading offers to the other areas.
export { AssetAPIImpl } from './account/assetApi';
export { getBlockExplorerUrl } from './account/blockExplorers';
export {
  DepositRecordStatus,
  DWRecordStatus,
  DWUtils,
  WITHDRAW_REJECT_REASON,
  WithdrawRecordStatus,
} from './account/walletRecords';
export * from './botTerms';
export * from '@/base/trade/orderTypes';
export { useBotOrder, useLiveBots } from './live/botOrders';
export { useValuedBot } from './live/valuedBots';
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
export { TradingBotResConvertUtils } from './bots/TradingBotResConvertUtils';
export { useProfitBatchExtractor } from './bots/useProfitBatchExtractor';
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
export { _getExchangeApiKeyInfoWithMarket, createWebTradeAPIWithApiKeyInfo } from './TradeAPIImpl';
export { useTradeAPI } from './useTradeAPI';
