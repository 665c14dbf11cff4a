/*
 * Checks that an existing bot's record opens the right form again with its values filled in. Each
 * record passes through `convertToExchangeOrder`, then `kindOfOrder` picks the form, and `draftOf`
 * fills in the fields and selects the tab through the `matches` functions of that form's order
 * types. The other tests cover a copy that gets no form, and the requests that the limit and
 * market tabs build from one shared draft.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { draftOf } from './orderDraft';
import { orderTypesByKind } from './orderTypes';

/** In the bot's record, for orders without a purchase price. */
const noPrice = '0';

// The trailing sale has the same type as the market order and no purchase price either, so only
// its `smart_type` leads to another form. Records hold the trailing distance as a fraction, the
// form in percent: '0.02' becomes '2'.
test.each([
  {
    order: 'limit order',
    type: 'smartTrade',
    data: { buy: '100', profit_stop: '120', trailing_percentage: '0.02' },
    form: 'smartTrade',
    tab: 'order_form_limit',
    values: { price: '100', trailing: '2', takeProfit: '120' },
  },
  {
    order: 'market order',
    type: 'smartTrade',
    data: { buy: noPrice, loss_stop: '80' },
    form: 'smartTrade',
    tab: 'order_form_market',
    values: { price: '', stopLoss: '80' },
  },
  {
    order: 'trailing sale',
    type: 'smartTrade',
    data: { smart_type: 'smart_trade_sell_only', buy: noPrice, trigger: '110' },
    form: 'trailingSell',
    tab: 'order_form_sell',
    values: { trigger: '110' },
  },
  {
    order: 'stop-limit sale',
    type: 'stopLimit',
    data: { side: 'sell', stop: '90', limit: '89' },
    form: 'stopLimit',
    tab: 'order_form_sell',
    values: { trigger: '90', price: '89' },
  },
  {
    order: 'trailing stop for own coins',
    type: 'trailingStop',
    data: { buy: noPrice, trigger: '110' },
    form: 'trailingStop',
    tab: 'order_form_own_coins',
    values: { trigger: '110', price: '' },
  },
])('copies a $order to the form $form, tab $tab', ({ type, data, form, tab, values }) => {
  const order = convertToExchangeOrder({
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: { amount: '2', ...data },
  });
  if (!order) throw new Error('no order');
  expect(kindOfOrder(order)?.key).toBe(form);
  const orderTypes = orderTypesByKind[form];
  if (!orderTypes) throw new Error('no form');
  // `way` is the index of the first order type that matches. For the market order, `buy` is '0',
  // so the limit tab at 0 declines and the market tab at 1 is selected.
  const draft = draftOf(order, orderTypes);
  expect(orderTypes[draft.way]?.title).toBe(tab);
  // The amount isn't copied.
  expect(draft).toMatchObject({ amount: '', ...values });
});

test('a smart copy of a trader is not created again, as the form would follow a signal instead', () => {
  const kindOf = (cate_type?: string) => {
    const record = { hm_order_type: 'smart_copy', base: 'BTC', quote: 'USDT', hm_order_data: { cate_type } };
    const order = convertToExchangeOrder(record);
    return order && kindOfOrder(order)?.key;
  };
  // Both records differ only in `cate_type`, so this field alone decides the result.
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
  // The same empty price is valid here: the market tab passes on an empty `buy`, which the request
  // contains as '0'.
  expect(atMarket?.requestOf(order)).toMatchObject({ smartTradeParams: { buy: '0', amount: '50' } });
});
