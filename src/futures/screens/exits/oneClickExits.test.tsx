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
import { openPosition } from '../../oneClick/openPosition';
import { partExitsOf, setPartExit } from '../../oneClick/partExits';
import { changeExits } from '../../oneClick/positionChanges';
import { SimpleFuturesAPI } from '../../oneClick/SimpleFuturesAPI';
import { leverageTiersOf } from '../../pair/leverageTiers';
import { openPartExits } from '../oneClick/exits/PartExits';
import { oneClickSideOf, typedExitOf } from './oneClickSide';
import { openExitsOfOpening, openExitsOfPosition } from './openOneClickExits';

test.each([
  ['tp', { by: 'percent', text: '10' }, { mode: 'simple_rate', details: [{ value: '0.1' }] }],
  ['sl', { by: 'percent', text: '10' }, { mode: 'simple_rate', details: [{ value: '-0.1' }] }],
  ['sl', { by: 'percent', text: '-5' }, { mode: 'simple_rate', details: [{ value: '0.05' }] }],
  ['sl', { by: 'profit', text: '-30' }, { mode: 'simple_amount', details: [{ value: '-30' }] }],
  ['tp', { by: 'price', text: '70000' }, { mode: 'simple_price', details: [{ value: '70000' }] }],
  [
    'tp',
    { by: 'trailing', text: '2', from: '10' },
    { mode: 'simple_trailing', trailing: { draw_down: '0.02', trigger_rate: '0.1' } },
  ],
] as const)('a %s typed as %o is kept, and shown again as typed', (mode, typed, side) => {
  expect(oneClickSideOf(mode, typed)).toEqual(side);
  expect(typedExitOf(mode, oneClickSideOf(mode, typed))).toEqual(typed);
});

test.each(['', '0', '-', '0.00'])('"%s" is no stop: it would close the position at once', (text) => {
  expect(oneClickSideOf('sl', { by: 'percent', text })).toEqual({});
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
  await changeExits(order, { profit: { ...profit, details: [...profit.details] } }, silent);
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
  const part = { conf_type: 'loss', mode: 'simple_rate', amount: '0.002', slippage: '0.01' } as const;
  await setPartExit(order, { ...part, value: '-0.1', is_ai_slippage: false }, silent);
  render(<Sheets />);
  act(() => openPartExits(order));
  await userEvent.click(await screen.findByRole('button', { name: 'Change' }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () => expect(partExitsOf(await read())).toMatchObject([{ ...part, value: '-0.2' }]));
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
  expect(onEnter).toHaveBeenCalledWith({
    profit: {},
    loss: { mode: 'simple_rate', details: [{ value: '-0.2' }] },
  });
});
