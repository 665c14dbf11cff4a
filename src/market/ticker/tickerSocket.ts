import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';

/** The tickers that the app shows, whichever generation of the socket carries them. */
export const getTickerSocket = () => getGlobalQuotationSocketMgr().getTickerWebSocket();
