import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/trade_api/bots/createOrder';
import { copySignals, signalOfBot, smartCopyRequest } from './smartCopy';

exchangeForTests();
const pair = { base: 'BTC.PERP', quote: 'USDT' };
const settings = { isCompounding: false, takeProfit: '', stopLoss: '' };

test('positions are copied with the leverage of their strategy, wherever that stands in the list', async () => {
  const signals = await firstValueFrom(from(copySignals().ask()));
  const signal = signals.find(({ id }) => id === '5');
  expect(signal).toMatchObject({ pairs: [pair, { base: 'ETH.PERP' }], leverage: { usual: 3, most: 10 } });
  // The expert forbids it.
  expect(signals.map(({ id }) => id)).not.toContain('4');

  const gridProParam = smartCopyRequest({ ...settings, pair, signal: signal!, amount: '100' });
  const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam }));
  const bot = await firstValueFrom(readBot({ id: orderId, orderType: 'smart_copy' }));
  expect(bot?.exchangeSCOrder).toMatchObject({ trade_type: 'futures' });
  expect(bot && signalOfBot(bot)).toMatchObject({ id: '5', leverage: { usual: 3 } });
});
