/*
 * Checks that tapping the option a form already proposes asks for the same bot as leaving it
 * alone. Each case renders its form twice, once with the tap and once without, and compares the
 * marks of what the form passes to `start`.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import type { BotFormProps } from '@/bot/create/BotKind';
import { markOf } from '@/change/changeIds';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { findBotKind } from './botKinds';
import FuturesGridForm from './futuresGrid/FuturesGridForm';
import GridForm from './grid/GridForm';
import MartingaleForm from './martingale/MartingaleForm';

exchangeForTests();
beforeEach(() => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
});

/** The mark of what a user asks for who invests 500 in what is proposed. */
const markOfProposed = async (
  key: string,
  pair: string,
  Form: ComponentType<BotFormProps>,
  taps: boolean,
) => {
  const kind = findBotKind(key);
  if (!kind) throw new Error(`There is no kind ${key}`);
  let mark: string | undefined;
  // Replaces the creation of the bot: it only records the mark, and reports a stop with no request
  // done. `typed` counts only if the form passes no `wish`.
  const start: BotFormProps['start'] = async ({ wish, typed }) => {
    mark = markOf(wish ?? typed);
    return { end: 'stopped', done: 0 };
  };
  const symbol = pairForTests(pair, { amount: 6, precisionCost: 2 });
  const { unmount } = render(
    <PhoneForTests>
      <Form {...{ kind, symbol, start }} seed={undefined} params={{}} funds={{ base: '0', quote: '5000' }} />
    </PhoneForTests>,
  );
  const button = await screen.findByRole('button', { name: 'Create the bot' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  // What is lit already is proposed all the same.
  const lit = screen.getAllByRole('tab', { selected: true }).at(-1);
  // The last selected tab is tapped, as several groups of tabs can each have a selected one.
  if (taps && lit) await userEvent.click(lit);
  const [money] = screen.getAllByRole('textbox', { name: 'Investment' });
  if (money) await userEvent.type(money, '500');
  // The click is inside the retried callback, so the button is pressed again until a press reaches
  // `start` and sets `mark`.
  await waitFor(async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Create the bot' }));
    expect(mark).toBeTruthy();
  });
  // Both runs share one test and one `screen`. A form left from the first run would make the
  // queries by role in the second one ambiguous.
  unmount();
  return mark;
};

test.each<[string, string, ComponentType<BotFormProps>]>([
  ['grid_v5', 'BTC/USDT', GridForm],
  ['martingale_single', 'BTC/USDT', MartingaleForm],
  ['future_grid_v4', 'BTC.PERP/USDT', FuturesGridForm],
])('%s: who taps a proposal and who takes it as it is want the same bot', async (...form) => {
  // The first `await` ends before the second run starts, so just one form is on the screen at a
  // time.
  expect(await markOfProposed(...form, true)).toBe(await markOfProposed(...form, false));
});
