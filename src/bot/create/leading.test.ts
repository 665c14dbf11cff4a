import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { readBot } from '@/bot/change/readBot';
import { botOrders } from '@/bot/live/botOrders';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { createOrder } from './createOrder';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('strategies of a leading bot are funded by it and belong to it', async () => {
  const before = await availableUsdt();
  // Leading bots have the type `copy_bot`, like their copies. The last argument is the id of the request.
  const { orderId: id = '' } = await firstValueFrom(
    createOrder({ gridProParam: { type: 'copy_bot', quote: 'USDT', quote_investment: '1000' } }, 'leads'),
  );
  const smartRebalance = {
    base: 'BTC',
    quote: 'USDT',
    investment: '400',
    portfolio: ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' })),
  };
  const strategy = await firstValueFrom(createOrder({ smartRebalance, leadingBot: id }, 'strategy'));
  // `readBot` updates `botOrders`.
  await firstValueFrom(readBot({ id, orderType: 'copy_bot' }));
  expect(botOrders.get(id)?.exchangeCopyBotOrder).toMatchObject({
    usable_quote_amount: 600,
    group_info: { group_sub_order_types: [{ hm_order_id: strategy.orderId }] },
  });
  const gridProParam = {
    type: 'grid_v5',
    base: 'BTC',
    quote: 'USDT',
    bottom: '30000',
    top: '200000',
    row: 10,
    grid_type: 'geometric',
    earn_coin: 'USDT',
    trend: 'long',
    base_total_investment: '0',
    quote_total_investment: '500',
  };
  await firstValueFrom(createOrder({ gridProParam, leadingBot: id }, 'spotGrid'));
  await firstValueFrom(readBot({ id, orderType: 'copy_bot' }));
  expect(botOrders.get(id)?.exchangeCopyBotOrder?.usable_quote_amount).toBe(100);
  // The strategies are paid by the leading bot, so the user's balance only decreases by its investment.
  expect(before - (await availableUsdt())).toBeCloseTo(1000, 6);
});
