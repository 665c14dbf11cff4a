import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';

/** The best ask and bid of a pair as its user sees them just now; nothing of a book that nobody shows. */
export const seenBest = ({ base, quote }: { base: string; quote: string }) => {
  const book = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket().cache.getBook(base, quote);
  return book?.isBroken ? {} : { ask1: book?.asks[0]?.price, bid1: book?.bids[0]?.price };
};
