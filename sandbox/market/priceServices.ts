// Simulates the services for opening prices and funding rates.

import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { isJsonObject, pairOf } from './wire';

interface OpenPriceRequest {
  symbols: unknown[];
  /** Start of the day in seconds. */
  timestamp: number;
}
const openPriceBody = {
  type: 'object',
  required: ['symbols', 'timestamp'],
  properties: { symbols: { type: 'array', maxItems: 100 }, timestamp: { type: 'integer', minimum: 1 } },
};

/** Opening prices of a day. */
export const openPriceService: Service = {
  hosts: ['quotation'],
  register: (app, { market }) => {
    app.post<{ Body: OpenPriceRequest }>(
      '/symbol/open_price',
      { schema: { body: openPriceBody } },
      ({ body: { symbols, timestamp } }) =>
        ok(
          symbols.filter(isJsonObject).flatMap((item) => {
            const pair = pairOf(market, item);
            if (!pair) return [];
            return { base: pair.base, quote: pair.quote, open: market.price(pair, timestamp * 1000) };
          }),
        ),
    );
  },
};

/** Next and average funding rates, as fractions. Times are in milliseconds. */
export const fundingRateService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, { clock, market }) => {
    const rates = (kind: string) => () =>
      ok(
        market.pairs
          .filter((pair) => pair.kind === kind)
          .map((pair) => {
            const { nextRate, nextTime } = market.funding(pair, clock.now());
            // "USDT.PERP/BTC" is called "BTC.CMSWAP/USD" here. That inverts the sign: positive if longs in the coin pay.
            const isInverted = kind === 'coinMargined';
            const withSign = (rate: number) => (isInverted ? -rate : rate);
            const averageRate = (days: number) => withSign(market.averageFunding(pair, days, clock.now()));
            return {
              base: isInverted ? `${pair.quote}.CMSWAP` : pair.base,
              quote: isInverted ? 'USD' : pair.quote,
              funding_rate: withSign(nextRate),
              next_funding_time: nextTime,
              average_7days: averageRate(7),
              average_30days: averageRate(30),
              average_180days: averageRate(180),
            };
          }),
      );
    app.get('/orders/funding_fee_rates/', rates('perpetual'));
    app.get('/orders/coin_margined_funding_fee_rates/', rates('coinMargined'));
  },
};
