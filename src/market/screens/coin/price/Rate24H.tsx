import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useShownTicker } from '../../../views/mode/useShownTicker';
import { RateTimeZone } from './RateTimeZone';

interface Props {
  symbolInfo: ExchangeSymbol;
  mode?: GridFuturesMode;
}

/** How a pair's price has changed over the last day. */
export const Rate24H = ({ symbolInfo, mode }: Props) => (
  <RateTimeZone changePercent={useShownTicker(symbolInfo, mode)?.changePercent} />
);
