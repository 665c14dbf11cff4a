import { runningPeriodOf } from '@/bot/card/botState';
import { yearlyRate } from '@/bot/card/yearlyRate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * Yearly rate of an arbitrage in percent, from its funding of the last 7 days. Some servers send a fraction, others percent: the
 * one nearer to the rate since the start is chosen. Undefined if neither is clearly nearer.
 */
export const weekRateOf = (bot: ExchangeOrder): number | undefined => {
  const { exchangeFSAOrder: arbitrage, exchangeCMFSAOrder: coinMarginedArbitrage } = bot;
  // The app itself calculates the rate of coin-margined arbitrages, always in percent.
  if (!arbitrage) return coinMarginedArbitrage?.annualizedReturn_7days;
  // `gridProfit` is the funding received since the start.
  const { annualizedReturn_7days: received, gridProfit, investment } = arbitrage;
  const rateSinceStart = yearlyRate({
    ...runningPeriodOf(bot),
    percent: (gridProfit / investment) * 100,
  });
  // 1 if the rate is ten times the average, or a tenth of it.
  const distanceToAverage = (percent: number) => Math.abs(Math.log10(Math.abs(percent / rateSinceStart)));
  const [percentDistance, fractionDistance] = [
    distanceToAverage(received),
    distanceToAverage(received * 100),
  ];
  // `received` is a percentage if it is nearer to the average than `received * 100`, and otherwise a fraction. The difference must
  // be a factor of 10, as the rate of a single week can be several times the average.
  if (fractionDistance - percentDistance >= 1) return received;
  return percentDistance - fractionDistance >= 1 ? received * 100 : undefined;
};
