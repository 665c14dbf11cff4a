import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import OrderForm from './OrderForm';

test('warns that a bot that buys first can sell at a loss', async () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  getTickerSocket().handleTickerData([
    // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price.
    { e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 120, u: 120, c: 0, h: 1, l: 1, v: 1, w: 1 },
  ]);
  const user = userEvent.setup();
  const kind = findBotKind('trailingStop')!;
  render(
    <OrderForm
      params={{}}
      kind={kind}
      symbol={pairForTests('BTC/USDT')}
      start={async () => ({ status: 'stopped', done: 0 })}
    />,
    {
      wrapper: PhoneForTests,
    },
  );
  const warning = () => screen.queryByText(/sold at a loss/);
  await user.type(screen.getByRole('textbox', { name: /Purchase price/ }), '100');
  expect(warning()).toBeNull();
  await user.type(screen.getByRole('textbox', { name: /Distance/ }), '2');
  expect(warning()).toBeTruthy();
  // The purchase price of these coins is unknown.
  await act(() => user.click(screen.getByText('Coins I have')));
  expect(warning()).toBeNull();
});
