// Simulates the service for suggested grids in search results.

import { ok } from '../../core/envelope';
import type { Service } from '../../core/service';
import type { Market } from '../../market/market';
import { gridAdviceFor } from '../advice';

const query = {
  type: 'object',
  required: ['pair_symbols'],
  properties: { pair_symbols: { type: 'array', items: { type: 'string' }, maxItems: 10 } },
};

/** Suggested grids of a pair such as "BTC|USDT". Search results show the same return as the bot's form. */
const strategiesOf = (market: Market, now: number, pairKey: string) => {
  const [base = '', quote = ''] = pairKey.split('|');
  const adviceFor = (symbol: string) => {
    const pair = market.find(symbol);
    return pair ? [{ annualized: gridAdviceFor(market, pair, now).annualized }] : [];
  };
  return {
    base,
    quote,
    grid_ai_strategy: { options: adviceFor(`${base}/${quote}`) },
    future_grid_ai_strategies: [{ options: adviceFor(`${base}.PERP/${quote}`) }],
  };
};

export const strategyService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, { market, clock }) => {
    app.get<{ Querystring: { pair_symbols: string[] } }>(
      '/ai_strategy/',
      { schema: { querystring: query } },
      ({ query: { pair_symbols } }) =>
        ok({ ai_strategy_data_list: pair_symbols.map((pair) => strategiesOf(market, clock.now(), pair)) }),
    );
  },
};
