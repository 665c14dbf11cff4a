import { runningPeriodOf } from '@/bot/card/runningPeriod';
import { yearlyRate } from '@/bot/card/yearlyRate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * Yearly rate of an arbitrage bot in percent, from its funding of the last 7 days. Some servers send 0.12 for 12 %, others 12. The
 * correct one should be similar to the average rate since the start. Undefined if this doesn't decide it.
 */
export const weekRateOf = (bot: ExchangeOrder): number | undefined => {
  const { exchangeFSAOrder: arbitrage, exchangeCMFSAOrder: coinMarginedArbitrage } = bot;
  // The app itself calculates the rate of coin-margined arbitrages, always in percent.
  if (!arbitrage) return coinMarginedArbitrage?.annualizedReturn_7days;
  // `gridProfit` is the funding received since the start.
  const { annualizedReturn_7days: received, gridProfit, investment } = arbitrage;
  const averageRate = yearlyRate({
    ...runningPeriodOf(bot),
    percent: (gridProfit / investment) * 100,
  });
  const rateIfPercent = received;
  const rateIfFraction = received * 100;
  /** Distance on a logarithmic scale: 1 if the rate is ten times the average, or a tenth of it. */
  const distanceToAverage = (rate: number) => Math.abs(Math.log10(Math.abs(rate / averageRate)));
  const distanceIfPercent = distanceToAverage(rateIfPercent);
  const distanceIfFraction = distanceToAverage(rateIfFraction);
  // One of them must be nearer by a factor of 10, as the rate of a single week can be several times the average.
  if (distanceIfFraction - distanceIfPercent >= 1) return rateIfPercent;
  if (distanceIfPercent - distanceIfFraction >= 1) return rateIfFraction;
  return undefined;
};
