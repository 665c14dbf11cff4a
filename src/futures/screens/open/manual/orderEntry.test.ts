import { expect, test } from 'vitest';
import type { Translate } from '@/base/texts/translate';
import { generateLeverageOptions } from '@/futures/screens/open/leverageOptions';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import { entryFrom } from './entryFromTemplate';
import { emptyEntry, type OrderEntry } from './orderEntry';
import { typedOrderOf } from './typedOrder';

const input = { amount: '5', price: '100', triggerPrice: '90', high: '80' };

test.each<[Partial<OrderEntry>, object]>([
  // A limit price typed before must not be sent with a market order.
  [{ kind: 'market' }, { orderType: 'MARKET', price: undefined }],
  // An amount in the base coin is a quantity, others are a value.
  [{ kind: 'market', investSide: 'base' }, { orderType: 'MARKET_QTY' }],
  [
    { kind: 'limit', isPostOnly: true },
    { orderType: 'POST', price: '100' },
  ],
  // Trigger orders are calculated as limit orders. Without a limit price, the trigger price counts.
  [
    { kind: 'trigger', isPostOnly: true },
    { orderType: 'LIMIT', price: '90' },
  ],
  // `isThenLimit`: the trigger places a limit order.
  [
    { kind: 'trigger', isThenLimit: true },
    { orderType: 'LIMIT', price: '100' },
  ],
  // A split order is calculated at its highest price.
  [
    { kind: 'grid', isClosing: true },
    { orderType: 'LIMIT', price: '80', reduceOnly: true },
  ],
])('calculates %j as %j', (chosen, order) => {
  const entry = { ...emptyEntry('market'), ...input, ...chosen };
  expect(typedOrderOf(entry, defaultFutureSymbol)).toMatchObject(order);
});

test('an order template replaces the amount, but only the prices that it contains', () => {
  const previousEntry = { ...emptyEntry('market'), ...input, isPostOnly: true };
  // The template has neither an amount nor a price.
  expect(entryFrom({ orderType: 'limit', side: 'SELL' }, previousEntry)).toMatchObject({
    kind: 'limit',
    side: 'SELL',
    amount: '',
    price: '100',
    isPostOnly: false,
  });
});

test.each([
  [3, 2, ['1x', '2x', '3x', 'filter_item_custom'], '2x'],
  [75, 10, ['1x', '5x', '10x', '20x', '50x', '75x', 'filter_item_custom'], '10x'],
  // A selected leverage that is no preset takes the place of the custom option.
  [75, 7, ['1x', '5x', '10x', '20x', '50x', '75x', '7x'], '7x'],
])('offers leverage presets for a maximum of %ix with %ix selected', (max, current, labels, chosen) => {
  const translate = ((id: string) => id) as Translate;
  const options = generateLeverageOptions(max, current, translate);
  expect(options.map(({ label }) => label)).toEqual(labels);
  expect(options.filter(({ selected }) => selected).map(({ label }) => label)).toEqual([chosen]);
});
