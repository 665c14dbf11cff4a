import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useTime } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';
import { second } from '@/network/clock/spans';
import { countdownText } from '@/network/date/countdownText';

type Pair = Pick<ExchangeSymbol, 'options'>;

/** What the holders of a perpetual pay each other next: above 0, long positions pay short ones. */
export const shownFundingRate = (symbol: Pair, { next_funding_rate: rate }: FuturesIndex): number =>
  // A coin-margined pair is shown the other way round: who is long there is short to the exchange.
  SymbolUtils.isFuturesCMSymbol(symbol) ? -rate : rate;

/** The next funding rate of a perpetual, and how long it takes until it is paid; "--" until they are known. */
export const useFundingRate = (symbol: Pair, index?: FuturesIndex) => {
  const num = useNum();
  const time = useTime(usePageActive() ? second : undefined);
  if (!index) return { rate: '--', left: '--' };
  return {
    rate: num(shownFundingRate(symbol, index), { style: 'percent', precision: 4, pad: true }),
    left: countdownText(index.next_funding_time - time),
  };
};

/** The same in one line: "0.0100% / 03:12:44". */
export const useFundingRateText = (symbol: Pair, index?: FuturesIndex): string => {
  const { rate, left } = useFundingRate(symbol, index);
  return index ? `${rate} / ${left}` : '--';
};
