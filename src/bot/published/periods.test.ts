import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { resultsOf } from './periods';

// Fractions, named as in responses. "rota" is the return for the whole running time, "ror" for a period, "mdd" the drawdown.
const returns = {
  rota: '0.1',
  rota_usdt: '0.2',
  mdd: '0.05',
  apr: '0.9',
  seven_day_ror: '-0.07',
  seven_day_ror_usdt: '0.01',
  seven_day_mdd: '0.08',
  thirty_day_ror: '0.3',
};

test.each([
  // For the whole running time, the server sends a yearly rate in coins. All others are extrapolated from the gain.
  // The drawdown is only known in coins.
  ['all', 20, false, { gain: 0.1, drawdown: 0.05, yearly: '90%' }],
  ['all', 20, true, { gain: 0.2, drawdown: Number.NaN, yearly: '365%' }],
  // Gains are extrapolated linearly. Losses are compounded, so that they can't exceed 100 %.
  ['7d', 20, false, { gain: -0.07, drawdown: 0.08, yearly: '-97.73%' }],
  ['7d', 20, true, { gain: 0.01, drawdown: Number.NaN, yearly: '52.14%' }],
  // "3m" means the last 30 days, which the bot must have been running.
  ['3m', 20, false, { gain: Number.NaN, drawdown: Number.NaN, yearly: undefined }],
  ['3m', 30, false, { gain: 0.3, drawdown: Number.NaN, yearly: '365%' }],
  // The server sent no values for this period.
  ['6m', 200, false, { gain: Number.NaN, drawdown: Number.NaN, yearly: undefined }],
  // Half a day is too short for a yearly rate.
  ['all', 0.5, false, { gain: 0.1, drawdown: 0.05, yearly: undefined }],
] as const)(
  'calculates the return for the period %s of a bot that ran for %d days, in dollars: %s',
  (type, days, inDollars, figures) => {
    expect(resultsOf(returns, { type, life: days * day, inDollars })).toEqual(figures);
  },
);
