/** The channels of the quotation sockets, by their names on the wire. */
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
