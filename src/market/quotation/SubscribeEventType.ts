/**
 * Channels of the quotation sockets. The values are sent to the servers. `selectedTicker`, `markPrice`, `odbGroup` and `pong`
 * aren't used at present.
 */
export enum SubscribeEventType {
  ticker = 'tickers.price',
  selectedTicker = 'selectedTicker',
  orderBook = 'order.book',
  trade = 'trades.history',
  /** Prices for valuing balances. */
  currencyPrice = 'balance.tickers.price',
  markPrice = 'future.markprice',
  kline = 'kline',
  /** Mark price, index price and funding rate of perpetuals. */
  fIndex = 'future.indexes',
  odbGroup = 'order.book.grouped',
  /** Sent by the app. The server responds on the `heartbeat` channel. */
  ping = 'ping',
  pong = 'pong',
  heartbeat = 'heartbeat',
}
