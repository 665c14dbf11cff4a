/*
 * Follows one copied basket while its leader changes and then closes, and checks that the sheet
 * offers the leader's coins before the closing and withdraws the offer afterwards.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { copyForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import { queries } from '@/network/query/queries';
import BasketSheet from './BasketSheet';

exchangeForTests();

test("offers the coins of the leader's basket only while it runs", async () => {
  const query = queryAllBotOrdersV5({ status: 'running', orderTypes: ['smart_rebalance'] });
  const [leader] = (await firstValueFrom(query)).orders;
  if (!leader) throw new Error('No basket runs');
  const copy = await copyForTests(leader, { amount: '500', isHidden: false });
  const newCoins = ['BTC', 'SOL'].map((base) => ({ base, percent: '0.5' }));
  // Comes after the copy was made, so that the leader has new shares which the copy hasn't taken
  // over.
  await firstValueFrom(smartRebalanceUpdatePortfolio(leader.id, newCoins, true));
  render(<BasketSheet order={copy} onDone={() => {}} />);
  // Without this wait, the last check would also pass if the offer had never appeared.
  await screen.findByText(/^Take over what/);
  expect(await cancelSingleOrder(leader)).toMatchObject({ status: 'accepted' });
  // Reloads the leader's published data under its query key, so that the open sheet learns of the
  // closing.
  await act(() => queries.refresh(publishedBot({ id: leader.id, type: leader.orderType }).key));
  await waitFor(() => expect(screen.queryByText(/^Take over what/)).toBeNull());
});
