/*
 * Answers a query for up to ten pairs with made-up yearly returns for spot and futures grid bots.
 * Nothing is stored: each figure is computed from the pair's text and a risk number, so repeated
 * requests agree.
 */
import { ok } from '../core/envelope';
import type { Service } from '../core/service';
import type { Market } from './market';
import { random } from './noise';

const query = {
  type: 'object',
  required: ['pair_symbols'],
  properties: { pair_symbols: { type: 'array', items: { type: 'string' }, maxItems: 10 } },
};

/** Between 5 and 90 per cent a year, the same for a pair at all times. */
const option = (text: string, risk: number) => {
  // Turns the text into a number below 100,000 that depends on the order of its letters: "A" gives
  // 7 * 31 + 65 = 282.
  const place = [...text].reduce((sum, letter) => sum * 31 + letter.charCodeAt(0), 7) % 100_000;
  return { annualized: (0.05 + 0.85 * random(risk, place)).toFixed(4) };
};

const strategiesOf = (market: Market, pair: string) => {
  const [base = '', quote = ''] = pair.split('|');
  // "BTC|USDT" is looked up as `BTC/USDT` here and as `BTC.PERP/USDT` below. A pair that isn't
  // found gets an empty list.
  const hasSpot = market.find(`${base}/${quote}`);
  const hasFutures = market.find(`${base}.PERP/${quote}`);
  return {
    base,
    quote,
    grid_ai_strategy: { options: hasSpot ? [option(pair, 1), option(pair, 2)] : [] },
    future_grid_ai_strategies: hasFutures
      ? [{ options: [option(pair, 3)] }, { options: [option(pair, 4)] }]
      : [],
  };
};

/** The grid bots that the exchange suggests. */
export const strategyService: Service = {
  hosts: ['tradingBotApiHost'],
  register: (app, { market }) => {
    app.get<{ Querystring: { pair_symbols: string[] } }>(
      '/ai_strategy/',
      { schema: { querystring: query } },
      ({ query: { pair_symbols } }) =>
        ok({ ai_strategy_data_list: pair_symbols.map((pair) => strategiesOf(market, pair)) }),
    );
  },
};
