/*
 * Checks that screens cope with answers in which figures are missing: the order forms wait for the
 * leverage, and a position of unknown size can still be closed. The tests share one exchange and
 * switch its answers with `turn`, so each test has to leave it in a state that the next one can
 * start from.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { loseSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { SetAppPreferences } from '@/trade_api/choices/appPreferences';
import { OneClickAPI } from '../oneClick/OneClickAPI';
import { openOneClick } from '../open/openOneClick';
import { leverageTiersOf } from '../pair/leverageTiers';
import { OneClickPositions } from './oneClick/position/OneClickPositions';
import { OrderForm } from './open/byHand/OrderForm';
import { OneClickForm } from './open/oneClick/OneClickForm';

const symbol = pairForTests('BTC.PERP/USDT', { precisionCost: 2 });
const { turn } = shareExchangeForTests({ isEnableManualAccount: true });
// Runs after failed tests too, so that missing figures don't leak into the next test. `act` lets
// React finish the updates that removing the sheets causes.
afterEach(async () => {
  act(loseSheets);
  await turn('answers', { kind: 'asEver' });
});

const open = (Form: () => React.ReactNode) => openPageForTests({ Home: () => 'Home', Form }, 'Form');

test.each([
  ['by hand', () => <OrderForm symbol={symbol} />, 'Buy / long'],
  ['at one click', () => <OneClickForm symbol={symbol} />, 'Long'],
])('a form %s says that it waits for the leverage, and goes on once that is told', async (_, Form, name) => {
  SetAppPreferences('orderType', 'market');
  // Has to come before the form opens; otherwise the form could load the leverage normally and
  // would have nothing to wait for.
  await turn('answers', { kind: 'noFigures' });
  const user = await open(Form);
  await screen.findByText("The leverage of this pair isn't known yet.", {}, { timeout: 5000 });
  const button = screen.getAllByRole('button', { name }).at(-1);
  expect(button).toHaveProperty('disabled', true);
  await turn('answers', { kind: 'asEver' });
  await user.click(screen.getByText('Try again'));
  // `button` was looked up once, before the retry. The form must therefore enable that same
  // element: if it were replaced, the old one would stay disabled and this would time out.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  expect(screen.queryByText('Try again')).toBeNull();
});

test('a position whose size nobody tells can be closed as a whole', async () => {
  // The position is opened while answers are still complete. Figures go missing after it has been
  // accepted, so that just its display and closing are tested.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const wanted = { symbol, side: 'BUY', leverage: 10, mode: 'Market' } as const;
  const end = await openOneClick({ ...wanted, investInfo: { invest: '100' }, available: '1000' }, () => {});
  expect(end.end).toBe('accepted');
  await turn('answers', { kind: 'noFigures' });
  const user = await open(() => <OneClickPositions isChosen isActive />);
  await screen.findByText('-- BTC');
  await user.click(await screen.findByRole('button', { name: 'Close' }));
  const sheet = await screen.findByRole('dialog');
  within(sheet).getByText(/The whole position will be closed/);
  // The last 'Close' in the sheet is the one that closes the position. The fallback satisfies the
  // type of `at`, which may return undefined.
  await user.click(within(sheet).getAllByRole('button', { name: 'Close' }).at(-1) ?? sheet);
  // Asks the exchange instead of the screen, and repeats until the list is empty, since closing
  // takes a moment. A position closed in part would still be listed.
  await waitFor(async () => expect(await firstValueFrom(OneClickAPI.getActiveOrders())).toEqual([]));
});
