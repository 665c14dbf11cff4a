/*
 * Checks which actions `botActionsFor` offers for a bot, and what two of them do when run. Most
 * tests build a raw server record, have `convertToExchangeOrder` turn it into a bot and compare
 * the action keys; `botOf` and `actionsOf` shorten that path. The chart and leftovers tests pick
 * one action by its key and run it against a mocked `navigate` or a spied dialog. Tests about lead
 * bots must call `showLeadBot` first, since the strategy refers to a bot held in `botOrders`.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import * as leftovers from '@/bot/change/basket/payOutLeftovers';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import * as alerts from '@/component/alert/AlertOb';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Data } from '@/network/answer/fields';
import { botActionsFor } from './botActionsFor';

// Vitest hoists this above the imports, so the action code also gets the fake `navigate` and no
// real navigation is needed.
vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));

test('the chart of a coin-margined grid is that of its own pair, not of the USDT-margined one', () => {
  // Builds the pair from exactly the base and quote asked for, so swapped or altered names would
  // surface in the `pair` parameter checked below.
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
    pairForTests(quote ? `${base}/${quote}` : base),
  );
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    status: 'open',
    base: 'USDT.PERP',
    quote: 'BTC',
    hm_order_data: { trend: 'long', ui_extra_data: '{"mode":"coin_margin"}' },
  });
  if (!bot) throw new Error('This is no bot');
  // If the chart action were missing, nothing would run and the expectation on `navigate` would
  // fail.
  void botActionsFor(bot)
    .find(({ key }) => key === 'chart')
    ?.run(bot);
  expect(navigate).toHaveBeenLastCalledWith('CoinMarket', expect.objectContaining({ pair: 'USDT.PERP/BTC' }));
});

/**
 * `record` is spread last, so it can replace defaults: `{ status: 'canceled' }` turns the open bot
 * into an ended one.
 */
const botOf = (hm_order_type: string, hm_order_data: Data, record?: object) =>
  convertToExchangeOrder({
    hm_order_id: '2',
    hm_order_type,
    status: 'open',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data,
    ...record,
  });
const actionsOf = (...record: Parameters<typeof botOf>) => {
  const bot = botOf(...record);
  return bot ? botActionsFor(bot).map(({ key }) => key) : [];
};

const leadBotId = '1';
const showLeadBot = () => {
  const leadBot = convertToExchangeOrder({
    hm_order_id: leadBotId,
    hm_order_type: 'copy_bot',
    status: 'open',
    hm_order_data: { usable_quote_amount: '0' },
  });
  botOrders.put(leadBot ? [leadBot] : []);
};

test('a futures grid of a lead bot transfers no money, as it belongs to the lead bot', () => {
  showLeadBot();
  // Without `copy_bot_order_id` the grid stands alone; with it, the grid belongs to that bot.
  const gridActions = (trend: string, copy_bot_order_id?: string) =>
    actionsOf(
      'future_grid_v4',
      { status: 'running', condition_triggered: true, trend },
      { base: 'BTC.PERP', copy_bot_order_id },
    );
  const transfers = ['add', 'payOut', 'margin', 'reduce', 'leverage'];
  expect(gridActions('long')).toEqual(expect.arrayContaining([...transfers, 'adjust', 'close']));
  // If this were taken for a strategy of a copy bot, only `createAgain` and `chart` could remain,
  // so finding `adjust` also proves that the lead bot was recognised.
  const strategyActions = gridActions('long', leadBotId);
  expect(strategyActions).toEqual(expect.arrayContaining(['adjust', 'close']));
  expect(strategyActions.filter((key) => transfers.includes(key))).toEqual([]);
  // Without a known direction, ranges and stops can't be changed.
  const unclearActions = gridActions('sideways');
  // An unknown direction leaves just `payOut` and `margin` as grid actions; `close` is added for
  // running bots regardless of direction.
  expect(unclearActions).toEqual(expect.arrayContaining(['payOut', 'margin', 'close']));
  expect(unclearActions).not.toContain('adjust');
  expect(unclearActions).not.toContain('createAgain');
});

test('a strategy of a lead bot pays out no leftovers, as they belong to the lead bot', () => {
  showLeadBot();
  const basket = { portfolio: [{ base: 'DOGE', is_deleted: true, current_base_amount: '3' }] };
  expect(actionsOf('smart_rebalance', basket)).toContain('leftovers');
  const strategyActions = actionsOf('smart_rebalance', basket, { copy_bot_order_id: leadBotId });
  // Shows that the strategy keeps its other actions, so the missing `leftovers` isn't merely the
  // result of an empty list.
  expect(strategyActions).toContain('basket');
  expect(strategyActions).not.toContain('leftovers');
});

test('asks before it pays out leftovers', () => {
  // `of(false)` answers as soon as it is subscribed to, like a user who cancels, so the
  // expectations can follow directly.
  const ask = vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(false));
  const payOut = vi.spyOn(leftovers, 'payOutLeftovers');
  const basket = { portfolio: [{ base: 'DOGE', is_deleted: true, current_base_amount: '3' }] };
  const bot = botOf('smart_rebalance', basket);
  if (!bot) throw new Error('This is no bot');
  void botActionsFor(bot)
    .find(({ key }) => key === 'leftovers')
    ?.run(bot);
  expect(ask).toHaveBeenCalledOnce();
  expect(payOut).not.toHaveBeenCalled();
});

test('a running lending bot that copies none has a public page of its own', () => {
  const loan = { current_apy: '0.05' };
  expect(actionsOf('bitfinex_certificate', loan)).toContain('leader');
  expect(actionsOf('bitfinex_certificate', loan, { status: 'canceled' })).not.toContain('leader');
});

test('a copy with hidden settings can not be created again, as the form would open without them', () => {
  const endedCopy = { status: 'canceled', copy_from: '3', copy_type: 'copy_trade' };
  const copyActions = (parameter_hidden: boolean) =>
    actionsOf('martingale', { coins: [{ base: 'BTC' }], parameter_hidden }, endedCopy);
  // Both copies have ended and differ only in `parameter_hidden`, so that flag alone decides.
  expect(copyActions(false)).toContain('createAgain');
  expect(copyActions(true)).not.toContain('createAgain');
});
