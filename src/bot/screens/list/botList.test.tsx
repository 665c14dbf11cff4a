import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { sendClose } from '@/bot/change/closeRequest';
import { SheetHost } from '@/component/sheet/SheetHost';
import { useToasts } from '@/component/toast/toasts';
import { lendForTests } from '@/network/dependency/lendForTests';
import { queryAllBotOrdersV5, queryGridOrderBasicByIdWithRestApi } from '@/trade_api/bots/botLists';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { closeBot } from '../card/closeBot';
import { BotOrderList } from './BotOrderList';

class SilentLine extends EventTarget {
  close() {}
  send() {}
}

let sandbox: Sandbox;
beforeAll(async () => {
  vi.stubGlobal('WebSocket', SilentLine);
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());
beforeEach(() => {
  lendForTests(sandbox.origin, signedIn);
  dispatch(AccountAction.init, { userId: '10000001' });
});

const running = async (...orderTypes: string[]) =>
  (await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }))).orders;
const read = async ({ id, orderType }: ExchangeOrder) =>
  (await firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, orderType))).gridOrder;
const turn = (name: string, body: object) =>
  fetch(`${sandbox.origin}/sandbox/${name}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

test('a kind is chosen, a bot closed from its card, and the list goes on without it', async () => {
  render(
    <>
      <BotOrderList />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByRole('tab', { name: /^Recurring/ }));
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Close' })).toHaveLength(2));
  await userEvent.click(screen.getAllByRole('button', { name: 'Close' })[0]!);
  await userEvent.click(await screen.findByText('Keep the coins'));
  await userEvent.click(screen.getByText('Close the bot'));
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Close' })).toHaveLength(1));
  expect(await running('aip', 'enhanced_aip')).toHaveLength(1);
});

const firstOf = async (type: string) => {
  const [bot] = await running(type);
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};
const Toasts = () => JSON.stringify(useToasts());

test('on a pair that can not be traded nothing is asked, and no bot closed', async () => {
  render(
    <>
      <SheetHost />
      <Toasts />
    </>,
  );
  const bot = await firstOf('gridV4');
  act(() => closeBot(bot));
  expect(await screen.findByText(/DOT\/BTC .* can't be closed now/)).toBeTruthy();
  expect(screen.queryByText('Close DOT/BTC')).toBeNull();
  expect((await read(bot)).isRunning).toBe(true);
});

test('an answer that is lost is looked for, and a bot that ended meanwhile says so', async () => {
  render(<Toasts />);
  const bot = await firstOf('ig');
  await turn('faults', { path: `/TRADE_HOST/orders/ig/${bot.id}/cancel/`, kind: 'lostAnswer', times: 1 });
  expect(await sendClose(bot)).toEqual({ end: 'accepted', reply: bot.id });
  expect(await sendClose(bot)).toMatchObject({ end: 'refused' });
  expect(await screen.findByText(/This bot is closed already/)).toBeTruthy();
});
