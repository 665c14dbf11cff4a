import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Data } from '@/network/answer/fields';
import { botActionsFor } from './botActionsFor';

vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));

test('the chart of a coin-margined grid is that of its own pair, not of the USDT-margined one', () => {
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
  void botActionsFor(bot)
    .find(({ key }) => key === 'chart')
    ?.run(bot);
  expect(navigate).toHaveBeenLastCalledWith('CoinMarket', expect.objectContaining({ pair: 'USDT.PERP/BTC' }));
});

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
  const actionsOf = (data: Data, copyBotId?: string) => {
    const grid = convertToExchangeOrder({
      hm_order_id: '2',
      hm_order_type: 'future_grid_v4',
      status: 'open',
      base: 'BTC.PERP',
      quote: 'USDT',
      copy_bot_order_id: copyBotId,
      hm_order_data: { status: 'running', condition_triggered: true, ...data },
    });
    return grid ? botActionsFor(grid).map(({ key }) => key) : [];
  };
  const transfers = ['add', 'payOut', 'margin', 'reduce', 'leverage'];
  expect(actionsOf({ trend: 'long' })).toEqual(expect.arrayContaining([...transfers, 'adjust', 'close']));
  const strategyActions = actionsOf({ trend: 'long' }, leadBotId);
  expect(strategyActions).toEqual(expect.arrayContaining(['adjust', 'close']));
  expect(strategyActions.filter((key) => transfers.includes(key))).toEqual([]);
  // Without a known direction, ranges and stops can't be changed.
  const unclearActions = actionsOf({ trend: 'sideways' });
  expect(unclearActions).toEqual(expect.arrayContaining(['payOut', 'margin', 'close']));
  expect(unclearActions).not.toContain('adjust');
  expect(unclearActions).not.toContain('createAgain');
});

test('a strategy of a lead bot pays out no leftovers, as they belong to the lead bot', () => {
  showLeadBot();
  const actionsOf = (copyBotId?: string) => {
    const basket = convertToExchangeOrder({
      hm_order_id: '2',
      hm_order_type: 'smart_rebalance',
      status: 'open',
      quote: 'USDT',
      copy_bot_order_id: copyBotId,
      hm_order_data: { portfolio: [{ base: 'DOGE', is_deleted: true, current_base_amount: '3' }] },
    });
    return basket ? botActionsFor(basket).map(({ key }) => key) : [];
  };
  expect(actionsOf()).toContain('leftovers');
  const strategyActions = actionsOf(leadBotId);
  expect(strategyActions).toContain('basket');
  expect(strategyActions).not.toContain('leftovers');
});

test('a copy with hidden settings can not be created again, as the form would open without them', () => {
  const keysOf = (parameter_hidden: boolean) => {
    const copy = convertToExchangeOrder({
      hm_order_id: '3',
      hm_order_type: 'martingale',
      status: 'canceled',
      base: 'BTC',
      quote: 'USDT',
      copy_from: '2',
      copy_type: 'copy_trade',
      hm_order_data: { coins: [{ base: 'BTC' }], parameter_hidden },
    });
    return copy ? botActionsFor(copy).map(({ key }) => key) : [];
  };
  expect(keysOf(false)).toContain('createAgain');
  expect(keysOf(true)).not.toContain('createAgain');
});
