/*
 * Builds bots from raw order records and compares the text of single rows on the tab with their
 * settings. Each record first passes through `convertToExchangeOrder`, so a failure can stem from
 * reading the record as well as from creating the rows. The tests of direction and hedge also
 * cover the bot's tags and its public settings.
 */
import { expect, test } from 'vitest';
import { tagsOf } from '@/bot/card/presentations';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { publicSettingsOf } from '@/bot/screens/detail/publicSettingsOf';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { spotGridParameters } from './gridParameters';

const botOf = (hm_order_type: string, hm_order_data: object, base = 'BTC') =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base,
    quote: 'USDT',
    status: 'open',
    hm_order_data,
  });
/**
 * Gives `undefined` if no row has this title, but also if the record can't be converted.
 */
const valueOf = (title: string, type: string, data: object) => {
  const bot = botOf(type, data);
  const rows = bot && spotGridParameters(bot, pairForTests('BTC/USDT'));
  return rows?.find((row) => row.title === title)?.value;
};

// `total_cost` is the current investment, in USDT or in the coin that the grid earns. It replaces the initial one.
test.each([
  ['grid_v5', { quote_total_investment: '5000', total_cost: '6000' }, '6,000 USDT'],
  ['gridV3', { base_total_investment: '0.1', total_cost: '0.2', earn_coin: 'BTC' }, '0.2 BTC'],
])('a %s with %j shows its current investment of %s', (type, data, investment) => {
  expect(valueOf('Investment', type, data)).toBe(investment);
});

test('shows the initial investment if the current one is in another coin', () => {
  // Without `earn_coin`, the total counts as USDT, while the only initial amount is in BTC. The
  // two don't match, so 0.1 stays.
  const data = { base_total_investment: '0.1', total_cost: '6000' };
  expect(valueOf('Investment', 'grid_v5', data)).toBe('0.1 BTC');
});

test.each([
  ['gridLeverageShort', 'Short'],
  ['gridLeverage', 'Long'],
  // Can be long or short.
  ['gridLoan', undefined],
])('if the record of a %s lacks its direction, the type determines it: %s', (type, direction) => {
  const bot = botOf(type, { leverage: '2' });
  expect(valueOf('Direction', type, { leverage: '2' })).toBe(direction);
  // A `gridLoan` has neither tag, even with a leverage of 2: both entries are falsy, which leaves
  // an empty list.
  expect(bot && tagsOf(bot).map(({ text }) => text)).toEqual(
    [direction, type !== 'gridLoan' && '2x'].filter(Boolean),
  );
});

test('the public settings of a hedge omit what its owner has invested in each grid', () => {
  // 123 occurs in no other value here, so finding it in the settings would reveal the investment.
  const grid = { top: '90000', bottom: '30000', row: '10', quote_investment: '123', leverage: '2' };
  const bot = botOf('future_hedge_grid', { long: grid, short: grid }, 'BTC.PERP');
  const settings = bot ? publicSettingsOf(bot, pairForTests('BTC.PERP/USDT')) : [];
  // Fails on an empty list, which would pass the next check without proving anything.
  expect(settings.map(({ title }) => title)).toContain('Long grid · Range');
  expect(JSON.stringify(settings)).not.toContain('123');
});

test('a trigger price only announces the start until it is reached', () => {
  const data = { condition: '50000', condition_direction: '-1' };
  expect(valueOf('Starts at', 'gridLeverage', data)).toContain('50,000');
  const started = { ...data, condition_triggered: true };
  expect(valueOf('Starts at', 'gridLeverage', started)).toBeUndefined();
  // Also proves that the row still exists under its other title, as `undefined` above could mean a
  // failed conversion.
  expect(valueOf('Trigger price', 'gridLeverage', started)).toContain('50,000');
});
