/** Channels of the quotation sockets. The values are sent to the servers. */
export enum SubscribeEventType {
  ticker = 'tickers.price',
  selectedTicker = 'selectedTicker',
  orderBook = 'order.book',
  trade = 'trades.history',
  currencyPrice = 'balance.tickers.price',
  markPrice = 'future.markprice',
  kline = 'kline',
  fIndex = 'future.indexes',
  odbGroup = 'order.book.grouped',
  ping = 'ping',
  pong = 'pong',
  heartbeat = 'heartbeat',
}
