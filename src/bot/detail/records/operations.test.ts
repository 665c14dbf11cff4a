/*
 * Checks which name and which displayed values a leader's change gets, by running tables of
 * actions through `nameOfOperation` and `valuesOfOperation`. The name depends on the action, the
 * bot's kind and the new values, so the rows vary these for dual investment bots, grids and
 * copies. One test goes further back: it feeds a server record through `operations`, because that
 * conversion drops the values the name would otherwise depend on.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { nameOfOperation, operations } from './operations';
import { valuesOfOperation } from './operationValues';

const data = { hm_order_id: '1', sub_order_type: 'adv_cycle_buy', base: 'BTC', currency: 'USDT' };
const bot = convertToExchangeOrder({ hm_order_type: 'dual_auto', hm_order_data: data });

// Each row has an action, its parameters, the id of its name (texts aren't loaded), and the number of displayed values.
test.each([
  ['adjust_params', { conf: { buy_bound_min: '0.02' } }, 'bot_operation_settings', 1],
  ['invest', { amount: '100', coin: 'USDT' }, 'bot_records_added', 1],
  ['cancel', {}, 'bot_operation_end', 0],
])('reads the operation %s of a dual investment bot', (action, params, name, count) => {
  // The conversion can return nothing, so this narrows the type and fails with a clear message.
  if (!bot) throw new Error('This is no bot');
  const operation = { action, time: 0, params };
  expect(nameOfOperation(operation, bot)).toBe(name);
  expect(valuesOfOperation(operation, bot)).toHaveLength(count);
});

// Both rows share the action `trigger_price`. Only the `type` of an entry tells a new start price,
// "condition", from a new stop.
test.each([
  ['condition', 'bot_operation_settings', 'bot_grid_confirm_trigger'],
  ['stop-loss', 'bot_operation_stops', 'trade_stop_loss'],
])('names a change of the price "%s"', (type, name, title) => {
  const grid = { base: 'BTC', quote: 'USDT', orderType: 'grid_v5' } as const;
  const operation = { action: 'trigger_price', time: 0, params: { list: [{ type, price: '50000' }] } };
  expect(nameOfOperation(operation, grid)).toBe(name);
  expect(valuesOfOperation(operation, grid)).toMatchObject([{ title }]);
});

// Without params, `adjust_params` shows neither added funds nor reinvesting, so it falls through
// to the settings name.
test.each([
  ['start', 'bot_operation_strategy'],
  ['end', 'bot_records_closed'],
  ['adjust_params', 'bot_operation_settings'],
])("names the operation %s that a copy has repeated on a leader's strategy", (action, name) => {
  const copy = { base: 'BTC', quote: 'USDT', orderType: 'copy_bot' } as ExchangeOrder;
  expect(nameOfOperation({ action, time: 0, params: {} }, copy)).toBe(name);
});

test.each([
  ['condition', 'bot_operation_settings'],
  ['stop-loss', 'bot_operation_stops'],
])('names the leader\'s change of the price "%s" in the records of a copy', async (type, name) => {
  setDependenciesForTests('https://velkor.test', signedIn);
  // The price stands directly in `params`, without a `list`, so `priceEntriesOf` treats `params`
  // itself as the single entry.
  const record = { action: 'trigger_price', status: 'error', create_time: 1, params: { type, value: '5' } };
  // `never`, as the mock can't know the type that each caller expects.
  vi.spyOn(Network, 'get').mockReturnValue(of({ results: [record] }) as never);
  const copy = { id: '1', base: 'BTC', quote: 'USDT', orderType: 'copy_bot' } as ExchangeOrder;
  // `operations` empties `params`, so the kind of price must be settled during conversion.
  // "condition" turns into the action for other settings, while "stop-loss" stays `trigger_price`,
  // which without params is named as a stop.
  const { records } = await firstValueFrom(operations(copy));
  expect(records.map((change) => nameOfOperation(change, copy))).toEqual([name]);
});

// "invest" and "investment" have no entry in `transferNames`, so both fall back to the names for
// the investment.
test.each([
  ['profit', 'out', 'fund_records_profit_out'],
  ['margin', 'in', 'bot_income_margin_in'],
  ['margin', 'out', 'bot_income_margin_out'],
  ['invest', 'out', 'bot_records_taken_out'],
  ['investment', 'in', 'bot_records_added'],
])("names the leader's transfer of the type %s, %s", (type, direction, name) => {
  const grid = { base: 'BTC', quote: 'USDT', orderType: 'grid_v5' } as ExchangeOrder;
  const operation = { action: 'transfer', time: 0, params: { type, direction, amount: '5' } };
  expect(nameOfOperation(operation, grid)).toBe(name);
});
