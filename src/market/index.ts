// What market data offers to the other areas.
export type { ExchangeSymbol } from './catalogue/ExchangeSymbol';
export { getSymbolData } from './catalogue/ExchangeSymbolData';
export { isPendingOff } from './catalogue/isPendingOff';
export { SymbolMaintainUtils } from './catalogue/maintenance/SymbolMaintainUtils';
export { SymbolDataProvider } from './catalogue/SymbolDataProvider';
export { futureSymbolFormatter, spotSymbolFormatter } from './catalogue/SymbolFormatter';
export { SymbolUtils } from './catalogue/SymbolUtils';
export {
  useSpotSymbolData,
  useSymbol,
  useSymbolAll,
  useSymbolDataV2,
  useSymbolInfo,
} from './catalogue/useSymbols';
export { useDefaultSymbolDisplay, useSymbolWithDefault } from './catalogue/useSymbolWithDefault';
export { VIRTUAL_CURRENCY } from './catalogue/virtualCurrency';
export { useIndicatorData } from './chart/indicators/indicatorSetting';
export { Interval } from './chart/Interval';
export { getTimeSpan, toKlineInterval } from './chart/klineInterval';
export { QuotationService } from './chart/candles/QuotationService';
export { getTickerTimeSpan, toTickerLabelX } from './chart/tickerTime';
export { useSymbolPrice } from './chart/candles/useSymbolPrice';
export { OrderBookV2WebSocket } from './depth/OrderBookV2WebSocket';
export { requestOrderBook } from './depth/requestOrderBook';
export { TradesWebSocket } from './depth/TradesWebSocket';
export { useOrderBookData } from './depth/useOrderBookData';
export { useTrades } from './depth/useTrades';
export { SnarlowManager } from './meme/SnarlowManager';
export { TradeProgressState } from './meme/TradeProgressState';
export { CloseCode } from './quotation/CloseCode';
export { CurrencyPriceWebSocket } from './quotation/version2/CurrencyPriceWebSocket';
export {
  ALL_EXCHANGE_SYMBOLS,
  EXCHANGE_VELKOR_SWAP,
  EXCHANGE_VIZEDIR2,
  getDefaultExchange,
} from './quotation/exchanges';
export { CMFundingRatePublish$, FundingRatePublish$ } from './quotation/funding/FundingRatePublish';
export { getGlobalQuotationSocketMgr } from './quotation/getGlobalQuotationSocketMgr';
export { isWebPlatform } from './quotation/isWebPlatform';
export { jsonDeserializer, QuotationSocketManagerTAG } from './quotation/jsonDeserializer';
export { KlineWebSocket } from './quotation/KlineWebSocket';
export { WSMonitor } from './quotation/monitor/WSMonitor';
export { SFIndexMgr } from './quotation/SFIndexMgr';
export { SubscribeEventType } from './quotation/SubscribeEventType';
export { useArePricesLive } from './quotation/useArePricesLive';
export { useFuturesIndex } from './quotation/useFuturesIndex';
export { useFuturesIndexes } from './quotation/useFuturesIndexes';
export { useMarketWebSocketConnection } from './quotation/version3/useMarketWebSocketConnection';
export { changeExchangeSymbolInfo } from './selection/changeExchangeSymbolInfo';
export { changeFutureSymbolInfo } from './selection/changeFutureSymbolInfo';
export { symbolInfoTransToCMSymbolString } from './coinMargined/coinMarginedSymbols';
export { DataSubject } from './selection/DataSubject';
export { getCoinEncyclopediaByBatch } from './tags/coinInformation';
export { ExchangeSymbolTags, propTradingSymbolTag } from './tags/ExchangeSymbolTags';
export { getSymbolShortNameCoin } from './tags/getSymbolShortNameCoin';
export { MarketMenuNS } from './tags/MarketMenuNS';
export { TimeConverter } from './tags/TimeConverter';
export { useTradeTimeInfo, useTradeTimeInfoNew } from './tags/useTradeTimeInfo';
export { useUSStockCoinNonTradeableWarning } from './tags/useUSStockCoinNonTradeableWarning';
export { useUSStockTokenInfoByLang } from './tags/useUSStockTokenInfo';
export type { Ticker } from './ticker/Ticker';
export { TickerWebsocket } from './ticker/TickerWebsocket';
export {
  BonusRegisterFailedReason,
  BonusStatus as BotBonusStatus,
  BotBonusFailReason,
} from '@/rewards/bonuses/terms';
export { StableCoin } from './ticker/StableCoin';
export { useAllTicker } from './ticker/useAllTicker';
export { useFiatPrice } from './ticker/useFiatPrice';
export { useTicker } from './ticker/useTicker';
export { useTickerBatch } from './ticker/useTickerBatch';
