import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';

/** Socket for displayed tickers, in the version that is selected for this channel. */
export const getTickerSocket = () => getGlobalQuotationSocketMgr().getTickerWebSocket();
