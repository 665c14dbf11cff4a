import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { freeDollars } from '@/trade_api/balancesForTests';
import { createOrder } from '@/trade_api/bots/createOrder';
import { botOrders } from '@/trade_api/live/botOrders';
import { readBot } from '../change/readBot';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('the strategies of a leading bot are paid with its money, and run in it', async () => {
  const before = await freeDollars();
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
  await firstValueFrom(readBot({ id, orderType: 'copy_bot' }));
  expect(botOrders.get(id)?.exchangeCopyBotOrder).toMatchObject({
    usable_quote_amount: 600,
    group_info: { group_sub_order_types: [{ hm_order_id: strategy.orderId }] },
  });
  expect(before - (await freeDollars())).toBeCloseTo(1000, 6);
});
