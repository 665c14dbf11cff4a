import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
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

test('a strategy of a lead bot has no transfers of its own, as its money belongs to the lead bot', () => {
  const leadBot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'copy_bot',
    status: 'open',
    hm_order_data: { usable_quote_amount: '0' },
  });
  botOrders.put(leadBot ? [leadBot] : []);
  const actionsOf = (hm_order_type: string, hm_order_data: object, copyBotId?: string) => {
    const bot = convertToExchangeOrder({
      hm_order_id: '2',
      hm_order_type,
      status: 'open',
      quote: 'USDT',
      copy_bot_order_id: copyBotId,
      hm_order_data,
    });
    return bot ? botActionsFor(bot).map(({ key }) => key) : [];
  };
  const basket = { portfolio: [{ base: 'DOGE', is_deleted: true, current_base_amount: '3' }] };
  for (const [type, data, transfer, other] of [
    ['smart_rebalance', basket, 'leftovers', 'basket'],
    ['future_grid_v4', { status: 'running', condition_triggered: true }, 'margin', 'stopLoss'],
  ] as const) {
    expect(actionsOf(type, data)).toContain(transfer);
    const strategyActions = actionsOf(type, data, '1');
    expect(strategyActions).toContain(other);
    expect(strategyActions).not.toContain(transfer);
  }
});
