/*
 * Checks that a form treats an unknown balance differently from an empty one. Each form is first
 * rendered with a balance of zero and an amount, until its warning appears. The same form is then
 * rendered again without `funds`: the warning must vanish, while the button that creates the bot
 * stays disabled.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import type { BotFormProps } from '@/bot/create/BotKind';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { findBotKind } from './botKinds';
import GridForm from './grid/GridForm';
import InfinityGridForm from './grid/InfinityGridForm';
import TwapForm from './recurring/TwapForm';

exchangeForTests();
beforeEach(() => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
});

/**
 * The range from 40000 to 90000 encloses the price of 60000 that the test sends below.
 */
const settings = { top: '90000', bottom: '40000', row: 20, grid_type: 'arithmetic', trend: 'long' };
/**
 * Shared by two of the forms. The grid form words its warning differently, but the pattern /too
 * low/ at the end matches both.
 */
const tooLow = 'The balance is too low';

// Kind, form, its amount field, the warning for an empty balance, and the switch that also invests the base coin.
test.each<[string, ComponentType<BotFormProps>, string, expectedWarning: string, switchLabel?: string]>([
  ['twap', TwapForm, 'Each part buys for', tooLow],
  ['grid_v5', GridForm, 'Amount of each grid', 'Balance too low', 'Use my BTC too'],
  ['ig', InfinityGridForm, 'Investment', tooLow, 'Use my BTC too'],
])(
  'while the balance is unknown, the form for %s neither reports it as too low nor can be submitted',
  async (type, Form, field, warning, switchName) => {
    // Supplies a price before the form is rendered, inside `act` as it can update React state.
    act(() =>
      getTickerSocket().handleTickerData([
        // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price.
        { e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 60_000, u: 60_000, c: 0, h: 1, l: 1, v: 1, w: 1 },
      ]),
    );
    const about = { hm_order_id: '1', hm_order_type: type, base: 'BTC', quote: 'USDT', status: 'open' };
    // The form starts with the settings of this bot.
    const order = convertToExchangeOrder({ ...about, hm_order_data: settings });
    const props: BotFormProps = {
      kind: findBotKind(type)!,
      symbol: pairForTests('BTC/USDT', { amount: 6, precisionCost: 2 }),
      seed: order && { order },
      params: {},
      start: vi.fn(),
    };
    // Builds the same tree each time with only `funds` changed, so React keeps the mounted form
    // and the amount typed into it.
    const formWith = (funds: BotFormProps['funds']) => (
      <PhoneForTests>
        <Form {...props} funds={funds} />
      </PhoneForTests>
    );
    // Zero is a known balance, unlike `undefined`, so the form has to warn here.
    const { rerender } = render(formWith({ base: '0', quote: '0' }));
    // With this switch on, the base coin counts as well, so both balances matter for the unknown
    // state.
    if (switchName) {
      await userEvent.click(screen.getByText('More settings'));
      await userEvent.click(screen.getByRole('switch', { name: switchName }));
    }
    // Any positive amount exceeds a balance of zero, so 0.5 is enough to cause the warning.
    await userEvent.type(screen.getByRole('textbox', { name: field }), '0.5');
    // The warning has to be seen first. Otherwise its absence later would prove nothing.
    await screen.findByText(warning, {}, { timeout: 5000 });
    // Without `funds`, the balance is unknown.
    rerender(formWith(undefined));
    expect(screen.queryByText(/too low/)).toBeNull();
    // The last button creates the bot.
    expect(screen.getAllByRole<HTMLButtonElement>('button').at(-1)?.disabled).toBe(true);
  },
);
