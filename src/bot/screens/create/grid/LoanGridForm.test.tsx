/*
 * Renders the loan form for the leverage kind with a substitute `start`, switches it to short,
 * presses the create button and checks which `type` the form passes on.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import type { BotFormProps } from '@/bot/create/BotKind';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import LoanGridForm from './LoanGridForm';

exchangeForTests();

test('a short leverage grid is started with its own server type', async () => {
  // Without an API key, the button doesn't create a bot.
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  const kind = findBotKind('gridLeverage')!;
  // Stays undefined until the form calls `start`, so the last check also fails if the press has no
  // effect.
  let started: string | undefined;
  const start: BotFormProps['start'] = async ({ type }) => {
    started = type;
    return { status: 'stopped', done: 0 };
  };
  // Decimals of amounts and costs.
  const symbol = pairForTests('BTC/USDT', { amount: 6, precisionCost: 2 });
  render(
    <PhoneForTests>
      <LoanGridForm {...{ kind, symbol, start }} seed={undefined} params={{}} funds={undefined} />
    </PhoneForTests>,
  );
  // Waits until the tabs are rendered, then takes the second by position: in `trends` of
  // `GridFields`, long has index 0 and short index 1. Another tab placed before these would shift
  // the choice.
  const [, shortTab] = await screen.findAllByRole('tab');
  await userEvent.click(shortTab!);
  await userEvent.click(screen.getByRole('button', { name: 'Create the bot' }));
  expect(started).toBe('gridLeverageShort');
});
