import { getDefaultExchange, getExchangeByBase } from '../quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '../quotation/getGlobalQuotationSocketMgr';
import { collectorOf } from './collectorOf';
import type { TickerPair } from './symbolKey';

/** The newer generation of the socket carries the own spot market only: all others stay with the older one. */
const socketOf = ({ base, market = getExchangeByBase(base) }: TickerPair) => {
  const manager = getGlobalQuotationSocketMgr();
  return market === getDefaultExchange() ? manager.getTickerWebSocket() : manager.tickerWebSocket;
};
const tickersOf = (pair: TickerPair) => socketOf(pair).tickersOf(pair);
const ownMarket = () => getGlobalQuotationSocketMgr().getTickerWebSocket();

const tickerSocket = {
  /** The live tickers among which a pair's stands; without a pair those of the own spot market. */
  tickersOf: (pair?: TickerPair) => (pair ? tickersOf(pair) : ownMarket().tickersOf()),
  collector: (pairs: readonly TickerPair[]) => collectorOf(pairs, tickersOf),

  /** Calls back at each change of some pairs, in the midst of a push, and has the server send them until then. */
  follow: (pairs: readonly TickerPair[], listener: () => void) => {
    const sockets = new Set(pairs.map(socketOf));
    const leaves = [...sockets].map((socket) =>
      socket.follow(
        pairs.filter((pair) => socketOf(pair) === socket),
        listener,
      ),
    );
    return () => {
      for (const leave of leaves) leave();
    };
  },
  /** The same for the whole own spot market. */
  followMarket: (listener: () => void) => ownMarket().followMarket(listener),
};

/** The tickers that the app shows, whichever generation of the socket carries them. */
export const getTickerSocket = () => tickerSocket;
