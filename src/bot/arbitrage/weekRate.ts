import { yearlyRate } from '@/bot/card/yearlyRate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/**
 * What an arbitrage was paid within a week, as percent of its investment in a year. Servers tell a fraction, or the percent
 * themselves: what it has been paid in all its life lies near one of the two. Where it lies between them, nobody knows which.
 */
export const weekRateOf = (bot: ExchangeOrder): number | undefined => {
  const { exchangeFSAOrder: legs, exchangeCMFSAOrder: coinLegs } = bot;
  if (!legs) return coinLegs?.annualizedReturn_7days;
  const { annualizedReturn_7days: told, gridProfit, investment } = legs;
  const { isRunning, timestamp: createTime, closeTimestamp: closeTime } = bot;
  const whole = yearlyRate({ isRunning, percent: (gridProfit / investment) * 100, createTime, closeTime });
  const farFromWhole = (percent: number) => Math.abs(Math.log10(Math.abs(percent / whole)));
  const nearer = farFromWhole(told * 100) - farFromWhole(told);
  // Ten times nearer: a week can be paid several times as well as another.
  if (nearer >= 1) return told;
  return nearer <= -1 ? told * 100 : undefined;
};
