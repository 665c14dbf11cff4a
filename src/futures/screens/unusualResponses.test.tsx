import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { OneClickPositions } from './oneClick/position/OneClickPositions';
import { OpenOrders } from './orders/OpenOrders';
import { PositionList } from './positions/PositionList';

const symbol = 'BTC.PERP/USDT';
let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  const order = { symbol, side: 'BUY', position_side: 'BOTH' };
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.03' }));
  await firstValueFrom(postCustomOrder({ ...order, type: 'LIMIT', price: '30000', amount: '0.01' }));
  // Required for one-click positions: the app rejects them until the leverage tiers are loaded.
  await queries.fetch(leverageTiersOf(symbol));
  const oneClick = { symbol: pairForTests(symbol), side: 'BUY', leverage: 10, mode: 'Market' } as const;
  await openOneClick({ ...oneClick, investInfo: { invest: '100' }, available: '1000' }, () => {});
});
afterAll(() => sandbox.close());

/** Expected texts of each list if all values can be read, with bitcoin at about 70,000 dollars. */
const complete = {
  manual: /10x.*Amount0\.03 BTC.*Value2,\d{3}\.?\d* USDT/,
  oneClick: /10x.*Amount0\.01\d+ BTCInvestment100\.00 USDT/,
  order: /Price30,000.*Amount0\.01 BTC/,
};
/** Expected texts if numbers are missing. */
const unknown = {
  // The size is still known from the orders of the position.
  manual: /Amount0\.03 BTC.*Value--/,
  oneClick: /Amount-- BTCInvestment-- USDT/,
  order: /Price--.*Amount-- BTC/,
};

// Each kind changes the format of all responses: see `sandbox/contracts/responseVariants.ts`. `unknownValues` replaces states and
// types, but no numbers, so the lists stay complete.
test.each([
  ['swappedTypes', complete],
  ['missingNumbers', unknown],
  ['nullNumbers', unknown],
  ['unknownValues', complete],
  ['numericIds', complete],
  ['lastCursor0', complete],
])('with %s in the responses, shows all positions and no invented values', async (kind, shown) => {
  await sandbox.simulate('responses', { kind });
  // Removes the data from earlier responses, and signs in again.
  notifyUserChange();
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  const lists = {
    manual: <PositionList symbol={symbol} isActive />,
    oneClick: <OneClickPositions isOneClick isActive />,
    order: <OpenOrders symbol={symbol} isActive />,
  };
  for (const [name, list] of Object.entries(lists)) {
    const { container } = render(list);
    const expectedText = shown[name as keyof typeof shown];
    await waitFor(() => expect(container.textContent).toMatch(expectedText), { timeout: 5000 });
    expect(container.textContent).not.toMatch(/NaN|undefined/);
    expect(screen.getByRole('button', { name: name === 'order' ? /^Cancel, / : /^Close, / })).toBeTruthy();
    act(cleanup);
  }
});
