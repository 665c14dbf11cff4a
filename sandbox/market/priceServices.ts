import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import { isItem, pairOf } from './wire';

interface OpenPriceQuestion {
  symbols: unknown[];
  /** The midnight in seconds. */
  timestamp: number;
}
const openPriceBody = {
  type: 'object',
  required: ['symbols', 'timestamp'],
  properties: { symbols: { type: 'array', maxItems: 100 }, timestamp: { type: 'integer', minimum: 1 } },
};

/** With which prices pairs began a day. */
export const openPriceService: Service = {
  hosts: ['quotation'],
  register: (app, { market }) => {
    app.post<{ Body: OpenPriceQuestion }>(
      '/symbol/open_price',
      { schema: { body: openPriceBody } },
      ({ body: { symbols, timestamp } }) =>
        ok(
          symbols.filter(isItem).flatMap((item) => {
            const pair = pairOf(market, item);
            if (!pair) return [];
            return { base: pair.base, quote: pair.quote, open: market.price(pair, timestamp * 1000) };
          }),
        ),
    );
  },
};

/** What holders of perpetuals pay each other at the next turn. */
export const fundingRateService: Service = {
  hosts: ['TRADE_HOST'],
  register: (app, { clock, market }) => {
    const rates = (kind: string) => () =>
      ok(
        market.pairs
          .filter((pair) => pair.kind === kind)
          .map((pair) => {
            const { nextRate, nextTime } = market.funding(pair, clock.now());
            // The coin-margined ones go by other names here, and are told as they pay: never the other way round.
            const isTurned = kind === 'coinMargined';
            const asPaid = (rate: number) => (isTurned ? -rate : rate);
            const average = (days: number) => asPaid(market.averageFunding(pair, days, clock.now()));
            return {
              base: isTurned ? `${pair.quote}.CMSWAP` : pair.base,
              quote: isTurned ? 'USD' : pair.quote,
              funding_rate: asPaid(nextRate),
              next_funding_time: nextTime,
              average_7days: average(7),
              average_30days: average(30),
              average_180days: average(180),
            };
          }),
      );
    app.get('/orders/funding_fee_rates/', rates('perpetual'));
    app.get('/orders/coin_margined_funding_fee_rates/', rates('coinMargined'));
  },
};
