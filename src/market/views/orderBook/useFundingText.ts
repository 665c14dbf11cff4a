import { useState } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { useTranslators } from '@/base/texts/numbers';
import { useInterval } from '@/component/hooks/timing';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

const countdownText = (ms: number) => DateUtils.FormatSeconds(Math.max(0, ms));

/** What the holders of a perpetual pay each other next, and in how long: "0.0100% / 03:12:44". */
export const useFundingText = (symbol: Pick<ExchangeSymbol, 'options'>, index?: FuturesIndex): string => {
  const { $num } = useTranslators();
  const [time, setTime] = useState(now);
  useInterval(() => setTime(now()), usePageActive() ? 1000 : undefined, { immediate: true });
  if (!index) return '--';
  // A coin-margined pair is shown the other way round: who is long there is short to the exchange.
  const rate = SymbolUtils.isFuturesCMSymbol(symbol) ? -index.next_funding_rate : index.next_funding_rate;
  const left = countdownText(index.next_funding_time - time);
  return `${$num(rate, { style: 'percent', precision: 4, pad: true })} / ${left}`;
};
