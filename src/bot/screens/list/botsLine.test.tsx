import { screen, waitFor } from '@testing-library/react';
import { EMPTY, expand, firstValueFrom, reduce } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { BotsLine } from '@/bot/views/BotsLine';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { BotsTotal } from './BotsTotal';

test('the home page shows the same number and value of bots as the bot list', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  // Stops the clock, so that the prices are constant.
  sandbox.clock.set(sandbox.clock.now(), true);
  signInForTests(sandbox.origin, signedIn);
  // The same bots as in the list, with dual investment bots. "SL_Pro" are stop-limit orders of the spot market, and no bots.
  const pageOf = (pageToken?: string) =>
    queryAllBotOrdersV5({
      status: 'running',
      exclude_order_types: ExchangeOrderType.SL_Pro,
      include_dual_auto: true,
      pageToken,
    });
  const botCount = await firstValueFrom(
    pageOf().pipe(
      expand(({ nextPageToken }) => (nextPageToken ? pageOf(nextPageToken) : EMPTY)),
      reduce((sum, { orders }) => sum + orders.length, 0),
    ),
  );
  const Both = () => (
    <>
      <BotsLine />
      <BotsTotal />
    </>
  );
  await openPageForTests({ Start: () => 'Start', Both }, 'Both');
  await screen.findByText((_, element) => element?.textContent === `Bots ${botCount}`);
  expect(botCount).toBeGreaterThan(0);
  // Both components show the total value.
  await waitFor(() => {
    const amounts = screen.getAllByText(/^\$[\d,]+\.\d\d$/).map(({ textContent }) => textContent);
    expect(amounts).toEqual([amounts[0], amounts[0]]);
  });
});
