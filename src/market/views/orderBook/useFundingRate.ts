import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useServerTime } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';
import { second } from '@/network/clock/spans';
import { countdownText } from '@/network/date/countdownText';

type Pair = Pick<ExchangeSymbol, 'options'>;

/** Displayed next funding rate. If it is positive, longs pay shorts. */
export const displayedFundingRate = (symbol: Pair, { next_funding_rate: rate }: FuturesIndex): number =>
  // Coin-margined pairs are displayed inverted, so that longs are shorts for the exchange.
  SymbolUtils.isFuturesCMSymbol(symbol) ? -rate : rate;

/** Formatted next funding rate and time until then. "--" while loading. */
export const useFundingRate = (symbol: Pair, index?: FuturesIndex) => {
  const num = useNum();
  const time = useServerTime(usePageActive() ? second : undefined);
  if (!index) return { rate: '--', timeLeft: '--' };
  return {
    rate: num(displayedFundingRate(symbol, index), { style: 'percent', precision: 4, pad: true }),
    timeLeft: countdownText(index.next_funding_time - time),
  };
};

/** Next funding rate and time until then in one line, such as "0.0100% / 03:12:44". */
export const useFundingRateText = (symbol: Pair, index?: FuturesIndex): string => {
  const { rate, timeLeft } = useFundingRate(symbol, index);
  return index ? `${rate} / ${timeLeft}` : '--';
};
