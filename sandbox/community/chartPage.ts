// Simulates the web page with a coin's price chart.

import { escape, frame } from '../core/pages';
import type { Service } from '../core/service';
import { drawChart } from './past/drawings';

/** Chart of a coin's price in USDT over the last month. Names the strategy's indicator but doesn't draw it. */
export const chartPageService: Service = {
  hosts: ['webHost'],
  register: (app, { clock, market }) => {
    app.get<{ Params: { symbol: string }; Querystring: { indicator?: string } }>(
      '/tradingview/:symbol',
      ({ params, query }, reply) => {
        const [base = '', quote = ''] = params.symbol.split('_');
        if (!market.find(`${base}/USDT`)) return reply.code(404).send();
        const chart = drawChart(market, base, clock.now(), 30).replace(
          '<svg ',
          '<svg style="max-width: 100%; height: auto" ',
        );
        const indicatorText = query.indicator ? `<p>Indicator: ${escape(query.indicator)}</p>` : '';
        return reply.type('text/html').send(frame(escape(`${base}/${quote}`), `${indicatorText}${chart}`));
      },
    );
  },
};
