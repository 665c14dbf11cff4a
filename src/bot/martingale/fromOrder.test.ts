import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { futuresMartingaleFormValues, martingaleFormValues } from './fromOrder';
import { getFuturesMartingaleRequest } from './futuresRequest';
import { martingaleForTests as form } from './martingaleForTests';
import { getMartingaleRequest } from './request';
import { roundSignalName } from './signals';

test('a copy contains all settings of the original', () => {
  const steps = { ...form, priceScaleType: 'fixed_num', priceScale: '250', volumeScale: '1.5' } as const;
  const table = [
    // The first order has no take-profit of its own.
    { price_scale: '0', shares: '1', tp: '0' },
    { price_scale: '1.5', shares: '2', tp: '0.7' },
  ];
  const rest = {
    takeProfit: '0.7',
    takeProfitTrailing: '0.2',
    priceScaleTrailing: '0.3',
    condition: '60000',
    stopScalingPrice: '70000',
    stopScalingPriceBottom: '50000.5',
    signal: { signal_type: 'time_lapse', signal_param: { time: '60' } },
    maxActiveCoins: '1',
    maxActiveSafetyOrders: '2',
  };
  // Orders follow either a rule or a table, and only one kind of stop-loss can be set.
  for (const own of [
    { ...steps, ...rest, stopLoss: '7' },
    { ...form, ...rest, table, unrealizedStopLoss: '0.7' },
  ]) {
    const request = getMartingaleRequest(own);
    // The pair and the amounts belong to the new form, all other values are copied from the request.
    const { coins, invest, subType, minInvest, available } = own;
    const copy = { coins, invest, subType, minInvest, available, ...martingaleFormValues(request) };
    expect(getMartingaleRequest(copy)).toEqual(request);
  }
});

test('copies the stop-loss of a martingale, unless it has secured a profit', () => {
  const stopOf = (share: string) => martingaleFormValues({ stop_loss_percentage: share }).stopLoss;
  const futuresStopOf = (loss_stop: string) =>
    futuresMartingaleFormValues({ loss_stop, loss_stop_type: 'profit_ratio' }).lossStop;
  expect([stopOf('-0.2'), futuresStopOf('-0.2')]).toEqual(['20', '20']);
  expect([stopOf('0.05'), futuresStopOf('0.05')]).toEqual(['', '']);
  // The limit for unrealized losses never secures a profit. Some records have it without a sign.
  expect(martingaleFormValues({ unrealized_stop_loss_percentage: '0.2' }).unrealizedStopLoss).toBe('20');
});

test('a copied futures martingale contains all settings, and is checked like a new one', () => {
  const symbol = pairForTests('BTC.PERP/USDT');
  const money = { symbol, currentPrice: 60_000, invest: '300', minInvest: '100', available: 300 };
  const request = getFuturesMartingaleRequest({
    ...money,
    trend: 'short',
    leverage: 4,
    priceScaleType: 'percentage',
    priceScale: '1.1',
    safetyOrders: '4',
    volumeScale: '1.5',
    takeProfit: '0.9',
    condition: '61000',
    stopScalingPrice: '90000',
    signal: { signal_type: 'manual', signal_param: {} },
    profitStop: '20',
    lossStop: '10.5',
  });
  expect(request).toMatchObject({ trend: 'short', leverage: '4', loss_stop: '-0.105' });
  // A take-profit of 0.01% doesn't cover the fees.
  const lossy = { ...money, ...futuresMartingaleFormValues(request), takeProfit: '0.01', feeRate: 0.0002 };
  expect(() => getFuturesMartingaleRequest(lossy)).toThrow(
    expect.objectContaining({ message: 'bot_profit_below_fees' }),
  );
  const copiedForm = { ...money, ...futuresMartingaleFormValues(request) };
  expect(getFuturesMartingaleRequest(copiedForm)).toEqual(request);
  expect(() => getFuturesMartingaleRequest({ ...copiedForm, volumeScale: '0' })).toThrow(
    expect.objectContaining({ message: 'martingale_volume_scale' }),
  );
  // A signal without its duration has to be completed by the user.
  const waiting = { ...copiedForm, signal: { signal_type: 'time_lapse', signal_param: {} } };
  expect(() => getFuturesMartingaleRequest(waiting)).toThrow(
    expect.objectContaining({ message: 'martingale_signal_no_time' }),
  );
  expect(roundSignalName(waiting.signal)).toBe('martingale_signal_wait');
  // 0 means "not set": a server could treat it as a target that is reached immediately.
  expect(getFuturesMartingaleRequest({ ...copiedForm, profitStop: '0' })).not.toHaveProperty('profit_stop');
});

test.each([
  ['manual', 'manual'],
  ['time_lapse', 'time_lapse'],
  ['next_round', 'immediately'],
  ['null', 'immediately'],
])('for futures, reads the signal "%s" as %s', (signal_type, read) => {
  expect(futuresMartingaleFormValues({ signal_type }).signal.signal_type).toBe(read);
});
