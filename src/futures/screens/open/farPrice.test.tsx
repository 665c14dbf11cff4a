/*
 * Drives the `useOpening` hook without its form, to check the warning about a limit price far from
 * the market. A helper submits the order, waits for the warning and returns the price with the
 * mock that receives form changes. The tests then look for the option to switch to a trigger
 * order: with the user's own balance it changes the entry and sends nothing, and with prop-trading
 * funds it is absent.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { ToastHost } from '@/component/toast/ToastHost';
import { noExits } from '@/futures/exits/exit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { type InvestmentSource, ownBalance } from '@/futures/open/investmentSource';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { emptyEntry } from './oneClick/openingEntry';
import { useOpening } from './oneClick/useOpening';

const symbol = pairForTests('BTC.PERP/USDT', { amount: 6, precision: 2, precisionCost: 2 });
shareExchangeForTests({ isEnableManualAccount: true });
// The second test leaves its warning open, so sheets are discarded explicitly to keep them out of
// another test.
afterEach(() => act(discardSheets));

/** Submits a buy order 10% above the market price, and waits for the warning. `change` is the mock that updates the form. */
const openWarning = async (source: InvestmentSource) => {
  const latestPrice = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
  await queries.fetch(leverageTiersOf(symbol.symbol));
  // Derived from the fetched ticker, so the gap is 10% at any market price: 50000 gives
  // '55000.00'.
  const price = new SafeDecimal(latestPrice).times(1.1).toFixed(2);
  const change = vi.fn();
  render(
    <>
      <SheetHost />
      <ToastHost />
    </>,
  );
  const { result } = renderHook(() =>
    useOpening({
      symbol,
      displayedPair: symbol,
      entry: { ...emptyEntry('Limit'), price },
      investInfo: { invest: '100' },
      leverage: 10,
      exits: noExits,
      exitProblem: () => undefined,
      source,
      available: '1000',
      slippageOf: () => '0.005',
      latestPrice,
      change,
      onOpened: () => {},
    }),
  );
  // The result isn't awaited, since the opening first needs an answer to the warning.
  act(() => void result.current('BUY', 'Long'));
  await screen.findByRole('button', { name: 'Buy now' });
  return { price, change };
};
/**
 * `queryByText` returns null for a missing option where `getByText` would throw; the second test
 * relies on that.
 */
const findTriggerOption = () => screen.queryByText('Wait for this price with a trigger order');

test('a limit far above the market can be changed to a trigger order, which is not sent automatically', async () => {
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  const { price, change } = await openWarning(ownBalance);
  // If the option is missing, the click lands on the body and the next expectation fails.
  await userEvent.click(findTriggerOption() ?? document.body);
  expect(change).toHaveBeenCalledWith({ mode: 'Trigger', price, isPriceChosen: true });
  await waitFor(() => expect(screen.getByText(/trigger order.*not sent yet/i)).toBeTruthy());
  expect(create).not.toHaveBeenCalled();
});

test('offers no trigger order if the source does not allow them', async () => {
  // Funds of a prop-trading stage.
  await openWarning({ type: 'propTrading', kind: MultiRichOrderType.real, left: '1000' });
  // The helper has already waited for the warning, so null means that the option is left out, not
  // that the sheet is still to appear.
  expect(findTriggerOption()).toBeNull();
});
