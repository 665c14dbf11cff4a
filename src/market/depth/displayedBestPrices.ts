import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';

/** Best ask and bid as currently displayed. Empty if the pair's book is not loaded, or is outdated after a missed update. */
export const displayedBestPrices = ({ base, quote }: { base: string; quote: string }) => {
  const book = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket().cache.getBook(base, quote);
  return book?.isBroken ? {} : { ask1: book?.asks[0]?.price, bid1: book?.bids[0]?.price };
};
