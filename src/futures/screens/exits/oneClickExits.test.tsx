import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { loseSheets, useSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { transferOrderAPIToUI } from '../../oneClick/oneClickOrder';
import { openPosition } from '../../open/openOneClick';
import type { Exit } from '../../exits/exit';
import { exitOfSide, partExitsOf, setOneClick, setPart, sideOf } from '../../exits/setOneClick';
import { SimpleFuturesAPI } from '../../oneClick/SimpleFuturesAPI';
import { leverageTiersOf } from '../../pair/leverageTiers';
import { priceAtReturn, returnAtPrice } from '../../exits/returnAtPrice';
import { ExitForm } from './ExitForm';
import { HowByHand } from './HowByHand';
import { openExitsOfOpening, openExitsOfPosition, openPartExits } from './openExits';

test.each<[Exit, object]>([
  [
    { mode: 'tp', by: 'percent', value: '10' },
    { mode: 'simple_rate', details: [{ value: '0.1' }] },
  ],
  [
    { mode: 'sl', by: 'percent', value: '10' },
    { mode: 'simple_rate', details: [{ value: '-0.1' }] },
  ],
  [
    { mode: 'sl', by: 'percent', value: '-5' },
    { mode: 'simple_rate', details: [{ value: '0.05' }] },
  ],
  [
    { mode: 'sl', by: 'amount', value: '30' },
    { mode: 'simple_amount', details: [{ value: '-30' }] },
  ],
  [
    { mode: 'tp', by: 'price', value: '70000' },
    { mode: 'simple_price', details: [{ value: '70000' }] },
  ],
  [
    { mode: 'tp', by: 'trailing', value: '2', from: '10', quantity: '0.5' },
    { mode: 'simple_trailing', trailing: { draw_down: '0.02', trigger_rate: '0.1' }, amount: '0.5' },
  ],
])('%o is kept, and shown again as typed', (exit, side) => {
  expect(sideOf(exit)).toEqual(side);
  expect(exitOfSide(exit.mode, side)).toEqual(exit);
});

test.each(['', '0', '0.00'])('"%s" is no stop: it would close the position at once', (value) => {
  expect(sideOf({ mode: 'sl', by: 'percent', value })).toEqual({});
});

const Sheets = () => useSheets().map(({ id, content }) => <div key={id}>{content}</div>);
const silent = () => {};
afterEach(() => act(loseSheets));

/** A long position of 1,000 USDT in an exchange of its own, and the way to read it anew. */
const openLong = async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  lendForTests(sandbox.origin, signedIn);
  await queries.fetch(leverageTiersOf('BTC.PERP/USDT'));
  const end = await openPosition(
    {
      symbol: pairForTests('BTC.PERP/USDT'),
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      available: '1000',
      mode: 'Market',
    },
    silent,
  );
  if (end.end !== 'accepted') throw new Error(JSON.stringify(end));
  const read = async () => transferOrderAPIToUI(await firstValueFrom(SimpleFuturesAPI.getOrder(end.reply)));
  return { order: await read(), read };
};

test('a stop that is set leaves the take-profit that another device has set meanwhile', async () => {
  const { order, read } = await openLong();
  render(<Sheets />);
  act(() => openExitsOfPosition(order));

  const profit = { mode: 'simple_rate', details: [{ value: '0.5' }] } as const;
  await setOneClick(order, [{ mode: 'tp', by: 'percent', value: '50' }], silent);
  const [, stop] = screen.getAllByRole('radio', { name: '20%' });
  await userEvent.click(stop ?? screen.getByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () =>
    expect((await read()).tp_sl_params).toMatchObject({
      profit,
      loss: { mode: 'simple_rate', details: [{ value: '-0.2' }] },
    }),
  );
});

test('what closes a part of a position still closes that part, and no farther from its price, once it is changed', async () => {
  const { order, read } = await openLong();
  const part = { mode: 'sl', by: 'percent', quantity: '0.002', slippage: '0.01' } as const;
  await setPart(order, { ...part, value: '10' }, silent);
  render(<Sheets />);
  act(() => openPartExits(order));
  await userEvent.click(await screen.findByRole('button', { name: 'Change' }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () => expect(partExitsOf(await read())).toMatchObject([{ ...part, value: '20' }]));
});

test('what closes a part of a whole position still closes that part once its value is changed', async () => {
  const { order, read } = await openLong();
  await setOneClick(order, [{ mode: 'sl', by: 'percent', value: '10', quantity: '0.002' }], silent);
  const guarded = await read();
  render(<Sheets />);
  act(() => openExitsOfPosition(guarded));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () =>
    expect((await read()).tp_sl_params?.loss).toMatchObject({
      amount: '0.002',
      details: [{ value: '-0.2' }],
    }),
  );
});

test('a take-profit for a half and a stop-loss for all keep their quantities, whichever is changed first', async () => {
  const onSend = vi.fn<Parameters<typeof ExitForm>[0]['onSend']>().mockResolvedValue([]);
  const entry = { isLong: true, price: 100, leverage: 10 };
  render(
    <ExitForm
      guarded={{
        symbol: pairForTests('BTC.PERP/USDT'),
        coin: 'USDT',
        margin: 10,
        isLong: true,
        held: 1,
        prices: { LASTPRICE: 100 },
        returnAt: (price) => returnAtPrice(entry, price),
        priceAt: (rate) => priceAtReturn(entry, rate),
      }}
      How={HowByHand}
      hasQuantity
      known={[
        { mode: 'tp', by: 'price', value: '120', quantity: '0.5', id: '1' },
        { mode: 'sl', by: 'price', value: '95', id: '2' },
      ]}
      thing="test"
      onSend={onSend}
      onDone={silent}
    />,
  );
  for (const pencil of screen.getAllByRole('button', { name: 'Change' })) await userEvent.click(pencil);
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  expect(onSend.mock.calls[0]?.[0].map(({ quantity }) => quantity)).toEqual(['0.5', undefined]);
});

test('what will close a position is set before it is opened', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  lendForTests(sandbox.origin, signedIn);
  const onEnter = vi.fn();
  render(<Sheets />);
  act(() =>
    openExitsOfOpening({
      symbol: pairForTests('BTC.PERP/USDT'),
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      orderMode: 'Limit',
      triggerPrice: '60000',
      onEnter,
    }),
  );
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  expect(onEnter).toHaveBeenCalledWith([expect.objectContaining({ mode: 'sl', by: 'percent', value: '20' })]);
});
