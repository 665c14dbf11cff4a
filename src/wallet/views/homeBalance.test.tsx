/*
 * Compares the number of bots on the home page with the number of orders that the paged list
 * request returns, both served by the same sandbox.
 */
import { screen } from '@testing-library/react';
import { EMPTY, expand, firstValueFrom, reduce } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { queryAllBotOrdersV5 } from '@/trade_api/bots/botLists';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { HomeBalance } from './HomeBalance';

test('the home page counts the bots that their list shows', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const pageOf = (pageToken?: string) =>
    queryAllBotOrdersV5({
      status: 'running',
      exclude_order_types: ExchangeOrderType.SL_Pro,
      include_dual_auto: true,
      pageToken,
    });
  // `expand` requests another page as long as there is a token, and `reduce` adds up the lengths:
  // pages of 20 and 5 orders would give 25.
  const listed = await firstValueFrom(
    pageOf().pipe(
      expand(({ nextPageToken }) => (nextPageToken ? pageOf(nextPageToken) : EMPTY)),
      reduce((sum, { orders }) => sum + orders.length, 0),
    ),
  );
  await openPageForTests({ Start: () => 'Start', Home: () => <HomeBalance>{null}</HomeBalance> }, 'Home');
  // Compares the whole `textContent`, because the label and the number may be in separate
  // elements.
  await screen.findByText((_, part) => part?.textContent === `Bots ${listed}`);
  // Guards against an empty sandbox, where "Bots 0" would match without proving anything.
  expect(listed).toBeGreaterThan(0);
});
