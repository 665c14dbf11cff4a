import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { useLatestValue } from '@/market/quotation/useLatestValue';
import type { Trade } from './TradesWebSocket';

interface Options {
  base: string;
  quote: string;
  /** Id of the exchange. */
  exchange: string;
  isActive?: boolean;
  maxCount: number;
}

const noTrades: Trade[] = [];

/** Latest trades of a pair, newest first. Updates only while active. */
export const useTrades = ({ base, quote, exchange, isActive = true, maxCount }: Options): Trade[] =>
  useLatestValue([exchange, base, quote, maxCount].join('|'), isActive && base !== '' && quote !== '', () =>
    getGlobalQuotationSocketMgr()
      .getTradesWebSocket()
      .getTradesObservable({ market: exchange, base, quote }, maxCount),
  ) ?? noTrades;
