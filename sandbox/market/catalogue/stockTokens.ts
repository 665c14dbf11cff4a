// Lists the simulated stock tokens.

import { stockHours } from './stockHours';

const allWeek = { trade_mode: 'SEVEN_DAYS_A_WEEK' };
const stocks: [coin: string, name: string, trade_info: object][] = [
  ['AAPLX', 'Apple', allWeek],
  ['TSLAX', 'Tesla', allWeek],
  ['NVDAX', 'Nvidia', { trade_mode: 'FIVE_DAYS_A_WEEK' }],
  [
    'MSFTX',
    'Microsoft',
    // Modes other than the two above have their own hours. Outside of them, the app shows the text with the id `crmKey`.
    { trade_mode: 'STOCK_HOURS', trade_time: { weeks: stockHours.weeks, crmKey: 'us_stock_market_closed' } },
  ],
];

export const stockNames = stocks.map(([coin, name]) => [coin, name] as const);

/** Tokens that follow the prices of US stocks. */
export const stockTokens = {
  tokens: stocks.map(([coin, name, trade_info]) => ({ coin, short_name: { en: name }, trade_info })),
  general: { issuer: 'Velkor Assets' },
};
