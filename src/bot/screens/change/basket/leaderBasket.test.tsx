import { act, render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { readBot } from '@/bot/change/readBot';
import { copyOrders, sendCopies } from '@/bot/copy/copyRequest';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import { formRecordsForTests } from '@/bot/screens/change/formRecordsForTests';
import { queries } from '@/network/query/queries';
import BasketSheet from './BasketSheet';

exchangeForTests();

test("offers the coins of the leader's basket only while it runs", async () => {
  const query = queryAllBotOrdersV5({ status: 'running', orderTypes: ['smart_rebalance'] });
  const [leader] = (await firstValueFrom(query)).orders;
  if (!leader) throw new Error('No basket runs');
  await publishForTests(leader, { share: '0', isHidden: false });
  const published = await firstValueFrom(
    from(publishedBot({ id: leader.id, type: leader.orderType }).queryFn()),
  );
  if (!published) throw new Error('Nobody can copy it');
  const choice = { amount: '500', isCompounding: false, takeProfit: '', stopLoss: '' };
  const { result } = await firstValueFrom(sendCopies(copyOrders(published, choice), 'copied'));
  const copy = await firstValueFrom(readBot({ id: result.orderId ?? '', orderType: leader.orderType }));
  if (!copy) throw new Error('The copy is missing');
  const newCoins = ['BTC', 'SOL'].map((base) => ({ base, percent: '0.5' }));
  await firstValueFrom(smartRebalanceUpdatePortfolio(leader.id, newCoins, true));
  render(<BasketSheet {...formRecordsForTests(copy)} onDone={() => {}} />);
  await screen.findByText(/^Take over what/);
  expect(await cancelSingleOrder(leader)).toMatchObject({ status: 'accepted' });
  await act(() => queries.refresh(publishedBot({ id: leader.id, type: leader.orderType }).key));
  await waitFor(() => expect(screen.queryByText(/^Take over what/)).toBeNull());
});
