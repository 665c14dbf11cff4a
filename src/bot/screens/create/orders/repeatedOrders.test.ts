import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { draftOf } from './orderDraft';
import { orderTypesByKind } from './orderTypes';

// `way` is the index of the order type: limit or market in smart trades, buy or sell in others. In the bot's record, a `buy`
// price of "0" stands for a market order in smart trades, and for no purchase in trailing stops.
test.each([
  [
    'smartTrade',
    { buy: '100', profit_stop: '120', trailing_percentage: '0.02' },
    'smartTrade',
    { way: 0, price: '100', trailing: '2', takeProfit: '120' },
  ],
  ['smartTrade', { buy: '0', loss_stop: '80' }, 'smartTrade', { way: 1, price: '', stopLoss: '80' }],
  [
    'smartTrade',
    { smart_type: 'smart_trade_sell_only', buy: '0', trigger: '110' },
    'trailingSell',
    { trigger: '110' },
  ],
  [
    'stopLimit',
    { side: 'sell', stop: '90', limit: '89' },
    'stopLimit',
    { way: 1, trigger: '90', price: '89' },
  ],
  ['trailingStop', { buy: '0', trigger: '110' }, 'trailingStop', { way: 1, trigger: '110', price: '' }],
])('a %s with %j is created again with the form %s', (type, data, key, draft) => {
  const order = convertToExchangeOrder({
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: { amount: '2', ...data },
  });
  if (!order) throw new Error('no order');
  expect(kindOfOrder(order)?.key).toBe(key);
  const orderTypes = orderTypesByKind[key];
  if (!orderTypes) throw new Error('no form');
  // The amount isn't copied.
  expect(draftOf(order, orderTypes)).toMatchObject({ amount: '', ...draft });
});

test('a smart copy of a trader is not created again, as the form would follow a signal instead', () => {
  const kindOf = (cate_type?: string) => {
    const record = { hm_order_type: 'smart_copy', base: 'BTC', quote: 'USDT', hm_order_data: { cate_type } };
    const order = convertToExchangeOrder(record);
    return order && kindOfOrder(order)?.key;
  };
  expect([kindOf(), kindOf('trader_copy')]).toEqual(['smart_copy', undefined]);
});

test('rejects a limit order without a price instead of placing a market order', () => {
  const order = {
    // Without an order to copy, the draft is empty.
    ...draftOf(undefined, []),
    amount: '50',
    latest: '100',
    baseAvailable: '0',
    quoteAvailable: '1000',
    feeRate: '0',
    symbol: pairForTests('BTC/USDT'),
  };
  const [atLimit, atMarket] = orderTypesByKind.smartTrade ?? [];
  expect(() => atLimit?.requestOf(order)).toThrow(
    expect.objectContaining({ message: 'trade_error_input_price' }),
  );
  expect(atMarket?.requestOf(order)).toMatchObject({ smartTradeParams: { buy: '0', amount: '50' } });
});
