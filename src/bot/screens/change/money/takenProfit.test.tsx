import { act, cleanup, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { postChange } from '@/bot/change/changeBot';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import * as open from '@/bot/screens/change/openers';
import { ProfitRecord } from '@/bot/screens/detail/records/funds/transferRecords';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Fields } from '@/network/request/requests';
import { availableUsdt } from '@/wallet/balances/balancesForTests';

// A fixed start time gives the same prices in each run.
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(() => {
  // `amount`: decimals of amounts.
  const symbols = ['BTC.PERP/USDT', 'BTC/USDT'].map((name) => pairForTests(name, { amount: 6 }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: symbols,
    symbolMap: new Map(symbols.map((pair) => [pair.symbol, pair])),
  });
});

const range = { top: '200000', bottom: '30000', row: 100, grid_type: 'geometric', trend: 'long' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
/** Settings of a futures grid, also of the two in a hedge. */
const side = { ...perpetual, ...range, leverage: '3', quote_investment: '1500' };

// The last value is typed into the form, with more decimals than the texts show. The form of spot grids has no field, as they
// pay out the whole profit.
test.each<[string, Fields, (bot: ExchangeOrder) => void, typed?: string]>([
  [
    'a futures grid',
    { ...side, type: 'future_grid_v4' },
    (bot) => open.ShowGridFuturesProfitRelease(bot),
    '1.23687512',
  ],
  [
    'a hedge',
    { type: 'future_hedge_grid', ...perpetual, long: side, short: { ...side, trend: 'short' } },
    (bot) => open.showHedgeMoney(bot, { of: 'profit' }),
    '1.23687512',
  ],
  [
    'a spot grid',
    {
      ...range,
      type: 'grid_v5',
      base: 'BTC',
      quote: 'USDT',
      leverage: '1',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '3000',
    },
    open.showGridProfitRelease,
  ],
])(
  'shows the same profit of %s on the button, after its arrival and in the history',
  async (_, gridProParam, openSheet, enteredAmount) => {
    const { orderId: id = '', orderType = '' } = await firstValueFrom(createOrder({ gridProParam }));
    // Multiplies the price by each factor in turn. With each rise and fall, the grid earns a profit.
    for (const factor of [1.05, 0.97, 1.05, 0.97, 1.1]) {
      await simulate('price', { coin: 'BTC', factor });
      // Lets the exchange react to the new price.
      await simulate('clock', { shift: 2000 });
    }
    // Freezes the clock, as a trade between two responses would change the profit.
    await simulate('clock', { isFrozen: true });
    const read = async () => {
      const bot = await firstValueFrom(readBot({ id, orderType }));
      if (!bot) throw new Error('The bot is gone');
      return bot;
    };
    const bot = await read();
    const price = await firstValueFrom(querySymbolTicker(bot.base, bot.quote));
    getTickerSocket().handleTickerData([
      // Ticker in the format of the server: `e` is the market, `b` and `q` the pair, `p` the price, `u` the price in dollars, `c`
      // the change.
      { e: 'velkor.v2', b: bot.base, q: bot.quote, p: price, u: price, c: 0 },
    ]);
    render(
      <>
        <SheetsForTests />
        <OverlayHost />
      </>,
    );
    act(() => openSheet(bot));
    if (enteredAmount) await userEvent.type(await screen.findByRole('textbox'), enteredAmount);
    const button = await screen.findByRole('button', { name: /^[A-Z].* [\d.]+ USDT$/ });
    await waitFor(() => expect(button).toHaveProperty('disabled', false), { timeout: 5000 });
    const [profitText = ''] = /[\d.]+ USDT$/.exec(button.textContent) ?? [];
    expect(profitText).toMatch(enteredAmount ? /^1\.23 / : /^\d+\.\d\d /);
    await userEvent.click(button);
    await simulate('clock', { isFrozen: false });
    await screen.findByRole('heading', { name: `${profitText} is in your account` });
    act(discardSheets);
    cleanup();
    render(<ProfitRecord bot={await read()} isVisible />);
    await screen.findByText(`-${profitText}`);
  },
);

test('does not request profit that another device has taken out', async () => {
  const gridProParam = {
    ...range,
    type: 'grid_v5',
    base: 'BTC',
    quote: 'USDT',
    leverage: '1',
    earn_coin: 'USDT',
    base_total_investment: '0',
    quote_total_investment: '3000',
  };
  const { orderId: id = '', orderType = '' } = await firstValueFrom(createOrder({ gridProParam }));
  for (const factor of [1.05, 0.97, 1.05, 0.97, 1.1]) {
    await simulate('price', { coin: 'BTC', factor });
    // Lets the exchange react to the new price.
    await simulate('clock', { shift: 2000 });
  }
  await simulate('clock', { isFrozen: true });
  const bot = await firstValueFrom(readBot({ id, orderType }));
  if (!bot) throw new Error('The bot was not created');
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => open.showGridProfitRelease(bot));
  const toasts = renderHook(useToasts).result;
  // Its label contains the profit, such as "Withdraw 1.23 USDT".
  const profitButton = () => screen.findByRole('button', { name: /^[A-Z].* [\d.]+ USDT$/ });
  const { textContent: initialLabel } = await profitButton();
  // Another device withdraws a part of the displayed profit.
  const withdrawal = { type: 'profit', direction: 'out', amount: '1', coin: 'USDT' };
  await firstValueFrom(postChange(bot, 'transfer', withdrawal));
  await userEvent.click(await profitButton());
  await waitFor(() => expect(toasts.current.at(-1)?.text).toContain('Something changed'));
  await waitFor(async () => expect((await profitButton()).textContent).not.toBe(initialLabel));
  await simulate('clock', { isFrozen: false });
  await userEvent.click(await profitButton());
  await screen.findByRole('heading', { name: /is in your account/ });
  act(discardSheets);
});

test("deducts the expert's share from margin that exceeds the investment in a signal", async () => {
  const { orderId: id = '', orderType = '' } = await firstValueFrom(
    // The signal of an expert, who gets 10% of the profit.
    createOrder({
      gridProParam: { ...perpetual, type: 'smart_copy', kol_signal_id: '5', amount: '100', leverage: '3' },
    }),
  );
  // The bot buys at the first rise, and gains at the others.
  for (const factor of [1.2, 1.1, 1.1]) {
    await simulate('price', { coin: 'BTC', factor });
    await simulate('clock', { shift: 2000 });
  }
  const read = async () => {
    const bot = await firstValueFrom(readBot({ id, orderType }));
    if (!bot) throw new Error('The bot is gone');
    return bot;
  };
  await firstValueFrom(postChange(await read(), 'liquidate', { round: '1' }));
  const bot = await read();
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  const toasts = renderHook(useToasts).result;
  const initialBalance = await availableUsdt();
  act(() => open.showMoney(bot, { direction: 'out' }));
  await userEvent.type(await screen.findByRole('textbox'), '110');
  const button = await screen.findByRole('button', { name: /110/ });
  await waitFor(() => expect(button).toHaveProperty('disabled', false), { timeout: 5000 });
  await userEvent.click(button);
  await waitFor(() => expect(toasts.current.at(-1)?.text).toBe('≈ 109.00 USDT is in your account'));
  expect((await availableUsdt()) - initialBalance).toBeCloseTo(109, 6);
});
