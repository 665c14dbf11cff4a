import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';

/** Best ask and bid of a traded pair, to be sent with an order. Undefined if its book isn't loaded, or has missed an update. */
export const displayedBestPrices = ({ base, quote }: { base: string; quote: string }) => {
  const book = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket().cache.getBook(base, quote);
  return book?.isBroken ? {} : { ask1: book?.asks[0]?.price, bid1: book?.bids[0]?.price };
};
