// Simulates the server file with typical results of lock-fund grids.

import type { Service } from '../../../core/service';

/**
 * Typical results of lock-fund grids, which run for a long term: average return as a fraction, and percentage of grids with a
 * profit.
 */
const rows = [
  { days: 30, gain: '0.012', probability: '58' },
  { days: 90, gain: '0.046', probability: '71' },
  { days: 180, gain: '0.098', probability: '83' },
  { days: 365, gain: '0.214', probability: '92' },
];

export const lockFundFileService: Service = {
  hosts: ['CONFIG_HOST'],
  register: (app) => {
    app.get('/eb_profit_probability.json', () => ({ rows }));
  },
};
