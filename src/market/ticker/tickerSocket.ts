import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';

/** Channel for live prices. A remote switch selects whether it uses version 2 or 3 of the price servers' connection. */
export const getTickerSocket = () => getGlobalQuotationSocketMgr().getTickerWebSocket();
