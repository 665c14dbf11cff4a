import type { Core } from './core';
import type { Holdings } from './holdings';
import { house } from './ledger';
import { money } from './money';
import type { createSpot } from './spot/spotOrders';

const day = 86_400_000;
/** How long the account that the sandbox starts with has been trading. */
export const demoPastDuration = 30 * day;

const deposits = [
  ['USDT', '25000'],
  ['BTC', '0.35'],
  ['ETH', '4.2'],
  ['SOL', '60'],
  ['XRP', '1500'],
] as const;

/** What the demo account has done before the sandbox starts: ordinary actions, on the market as it was. */
export const playDemoPast = (
  { core, spot, holdings }: { core: Core; spot: ReturnType<typeof createSpot>; holdings: Holdings },
  userId: string,
) => {
  const { events, ledger, market, priceOf } = core;
  const start = events.now();
  const after = (days: number, act: () => void) => events.at(start + days * day, act);
  const pairOf = (symbol: string) => {
    const pair = market.find(symbol);
    if (!pair) throw new Error(`The market has no ${symbol}`);
    return pair;
  };

  for (const [coin, amount] of deposits) ledger.move(house, `${userId}/spot`, coin, money(amount), 'deposit');
  ledger.move(`${userId}/spot`, `${userId}/trader`, 'USDT', money('4000'), 'transfer');
  const [btc, eth] = [pairOf('BTC/USDT'), pairOf('ETH/USDT')];

  const startGrid = (pair: typeof btc, type: string, width: number, quote_total_investment: string) => {
    const price = market.price(pair, events.now());
    const [top, bottom] = [price * (1 + width), price * (1 - width)].map((end) => end.toFixed(pair.decimals));
    const range = { top, bottom, row: 40, grid_type: 'geometric', earn_coin: pair.quote, trend: 'no_trend' };
    return holdings.create(userId, type, {
      base: pair.base,
      quote: pair.quote,
      ...range,
      quote_total_investment,
    });
  };
  after(1, () => startGrid(btc, 'grid_v5', 0.12, '5000'));
  after(4, () => {
    const ended = startGrid(eth, 'gridV4', 0.08, '2000');
    after(19, () => holdings.act(userId, ended.id, 'cancel', { close_sell_model: 'TO_QUOTE' }));
  });
  after(9, () => spot.place({ userId, pair: eth, side: 'buy', type: 'market', spending: money('1200') }));
  after(29, () => {
    const price = priceOf(btc);
    const far = { userId, pair: btc, type: 'limit', amount: money('0.02') } as const;
    spot.place({ ...far, side: 'buy', price: (price * 80n) / 100n });
    spot.place({ ...far, side: 'sell', price: (price * 125n) / 100n });
  });
};
