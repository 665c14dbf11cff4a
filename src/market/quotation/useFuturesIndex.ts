import { getDefaultExchange } from './exchanges';
import type { FuturesIndex } from './FIndexWebSocket';
import { getGlobalQuotationSocketMgr } from './getGlobalQuotationSocketMgr';
import { useLatestValue } from './useLatestValue';

interface Options {
  /** As in the catalogue, such as "BTC.PERP". */
  base: string;
  quote: string;
  isActive?: boolean;
}

/** Index price, mark price and funding of a perpetual. Updates only while active. Undefined until loaded. */
export const useFuturesIndex = ({ base, quote, isActive = true }: Options): FuturesIndex | undefined =>
  useLatestValue(`${base}/${quote}`, isActive && base !== '' && quote !== '', () =>
    getGlobalQuotationSocketMgr()
      .getFIndexWebSocket()
      .getFIndexObservableByPair(getDefaultExchange(), base, quote),
  );
