// Opens simulated futures grids for tests.

import { createMarket } from '../../../market/market';
import type { JsonObject } from '../../../market/wire';
import { formatMoney } from '../../money';
import { openExchange, start, user } from '../forTests';

const market = createMarket(1);
/** The price of BTC at the start. */
export const price = market.price(market.find('BTC.PERP/USDT')!, start);
/** The initial price times a factor. */
export const at = (factor: number) => (price * factor).toFixed(1);

const grid = {
  base: 'BTC.PERP',
  quote: 'USDT',
  top: at(1.1),
  bottom: at(0.9),
  row: 30,
  grid_type: 'geometric',
  leverage: '3',
  quote_investment: '3000',
};
export const gridRequests = {
  rising: { ...grid, trend: 'long' },
  falling: { ...grid, trend: 'short', extra_margin_amount: '200' },
  neutral: { ...grid, trend: 'no_trend' },
  'coin-margined': {
    ...grid,
    base: 'USDT.PERP',
    quote: 'BTC',
    top: (1.1 / price).toFixed(8),
    bottom: (0.9 / price).toFixed(8),
    trend: 'short',
    quote_investment: '0.1',
  },
} satisfies Record<string, JsonObject>;

/** Opens a bot, by default a futures grid. */
export const openBot = (request: JsonObject, type = 'future_grid_v4') => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  const holding = holdings.create(user, type, request);
  const balanceOf = (coin: string) => Number(formatMoney(ledger.balance(`${user}/spot`, coin)));
  return {
    exchange,
    jump,
    /** The stored data of the bot, such as its status. */
    holding,
    read: () => holding.bot.record() as JsonObject,
    /** The user's own balance, in USDT or in the quote coin. */
    usdt: () => balanceOf('USDT'),
    cash: () => balanceOf(String(request.quote)),
    /** Returns the preview of a change. */
    check: (action: string, body: JsonObject = {}) =>
      holdings.check(user, holding.id, action, body) as JsonObject,
    act: (action: string, body: JsonObject = {}) =>
      holdings.act(user, holding.id, action, body) as JsonObject,
    /** Multiplies the price of BTC by a factor, and fills the orders that it reaches. */
    step: (factor: number) => {
      exchange.market.stepCoin('BTC', factor, exchange.events.now());
      jump(2000);
    },
  };
};
