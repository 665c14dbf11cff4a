/*
 * Follows a post from the form to the published page, with a failure injected at two different
 * stages. The same button is pressed three times: the upload fails first, then the creation of the
 * post, and the last attempt succeeds. A spy on `Network.post` tells whether the bot was already
 * published at each stage.
 */
import { screen } from '@testing-library/react';
import type { Ref } from 'react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { Network } from '@/network/request/Network';
import ShareToHomeFind from './ShareToHomeFind';

// The carousel requires a layout width, which is 0 in tests.
vi.mock('./PosterCarousel', () => ({
  // The `ref` has to reach an element, since the page sends nothing while its poster ref is empty.
  PosterCarousel: ({ ref }: { ref: Ref<HTMLDivElement> }) => <div ref={ref} />,
}));
// Returns a fixed picture, so the upload has content without any drawing.
vi.mock('@/platform/picture/renderView', () => ({
  renderView: async () => 'data:image/jpeg;base64,/9j/4AAQ',
}));

const sandbox = exchangeForTests();

test('publishes the bot only after the upload, and shows that it is public if the post fails', async () => {
  const runningBots = queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] });
  // `storeFrom` also puts the bots into the store from which the page reads its bot.
  const [bot] = (await firstValueFrom(botOrders.storeFrom(runningBots))).orders;
  if (!bot) throw new Error('No grid runs');
  const { id, orderType } = bot;
  const pages = { Home: () => 'Home', ShareToHomeFind, BotFeedDetail: () => 'The published bot' };
  const user = await openPageForTests(pages, 'ShareToHomeFind', { orderId: id, orderType });
  const post = await screen.findByRole('button', { name: 'Post it, and let others follow' });
  // The spy still passes requests on to the simulated exchange.
  const postSpy = vi.spyOn(Network, 'post');
  // The page uploads the poster, publishes the bot, and then creates the post, with a request for each.
  const isPublished = () => postSpy.mock.calls.some(([{ url }]) => url.endsWith('/trading_bot_order'));

  // Each fault hits one request, so the next press gets past that stage.
  const postWithError = async (path: string) => {
    await sandbox.simulate('faults', { path, kind: 'errorCode', times: 1 });
    await user.click(post);
  };
  await postWithError('/kolApiHost/image');
  await screen.findByText(/^Something went wrong/);
  expect(isPublished()).toBe(false);
  expect(screen.queryByText(/^You allow others to follow your bot/)).toBeNull();

  // The question mark limits the fault to this path: others start with the same words.
  await postWithError('/kolFApi/order_feed?');
  await screen.findByText(/^You allow others to follow your bot/);
  expect(isPublished()).toBe(true);

  // No fault is left, so the form is replaced by the page of the published bot.
  await user.click(post);
  await screen.findByText('The published bot');
});
