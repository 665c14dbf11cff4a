/*
 * Tests comments and explanations on a published bot against a simulated exchange. The helpers act
 * on the topmost sheet and read a bot by its reference, as the components need a loaded one. Each
 * test sets up a fault just before the request that should meet it, and `times: 1` limits it to
 * one request.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { unexplainedActions } from '@/bot/published/actions';
import { postComment } from '@/bot/published/postComment';
import { type BotReference, publishedBot } from '@/bot/published/publishedBot';
import { LeaderPost } from '@/bot/screens/published/LeaderPost';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { LatestActions } from './actions';
import { BotFeedDetailDiscuss } from './discussion';

const server = exchangeForTests();
/** Returns the last match, which belongs to the topmost sheet. */
const last = async (role: string, name?: string) => {
  // Waits until there is a match. Sheets are rendered after the content, so the last match in
  // document order is the topmost.
  const found = (await screen.findAllByRole(role, { name })).at(-1);
  if (!found) throw new Error(`There is no ${role}`);
  return found;
};
/**
 * Waits while the button is marked as disabled, for example during a request. A missing attribute
 * counts as enabled. The button is looked up again for the click, since a render can replace it in
 * the meantime.
 */
const pressButton = async (name: string) => {
  await waitFor(async () =>
    expect((await last('button', name)).getAttribute('aria-disabled')).not.toBe('true'),
  );
  await userEvent.click(await last('button', name));
};

/**
 * Sheets and dialogs opened by the content need these hosts next to it to appear.
 */
const renderWithSheets = (content: ReactNode) =>
  render(
    <>
      {content}
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
const read = async (reference: BotReference) => {
  const bot = await firstValueFrom(from(publishedBot(reference).queryFn()));
  if (!bot) throw new Error('It can’t be read');
  return bot;
};

test('keeps a comment after a rejection, and asks before discarding it', async () => {
  // 1001 is a published bot of the sandbox, with two comments.
  renderWithSheets(<BotFeedDetailDiscuss bot={await read({ id: '1001', type: 'grid_v5' })} />);
  await pressButton('Say something about this bot');
  const field = await last('textbox');
  await userEvent.type(field, 'A calm start');

  // Closing with text in the field brings up a question first, and this answer returns to the same
  // sheet and field.
  await pressButton('Close');
  await pressButton('Keep writing');
  await server.simulate('faults', {
    path: '/kolFApi/order_feed?',
    kind: 'errorCode',
    // Too many comments within a minute.
    code: 40300920,
    times: 1,
  });
  // The first request is rejected.
  await pressButton('Send');
  // This press waits until the button is enabled again after the rejection. The fault has been
  // used up by then, so the comment gets through.
  await pressButton('Send');
  // The rejection hasn't cleared the text.
  expect(field).toHaveProperty('value', 'A calm start');
  // The two earlier comments, and the new one.
  await screen.findByText('Discussion (3)');
});

test('lets the leader explain the publication once, and shows the text next to it', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }),
  );
  const [ownBot] = orders;
  if (!ownBot) throw new Error('There is no grid');
  // The publication is itself an action without an explanation, which is why the button below
  // appears.
  await publishForTests(ownBot, { share: '10', isHidden: false });
  const reference = { id: ownBot.id, type: ownBot.orderType };
  renderWithSheets(<LatestActions bot={await read(reference)} />);
  await last('button', 'Tell others why');
  const [action] = await firstValueFrom(from(unexplainedActions(reference).queryFn()));
  // The server processes the request, but its response is lost.
  await server.simulate('faults', { path: '/kolFApi/order_feed?', kind: 'lostResponse', times: 1 });
  // The post is sent outside the rendered components, so `act` lets React apply the resulting
  // updates before the checks.
  await act(() => postComment(reference, 'It was time', { about: action?.id }));
  // The button goes away once the unexplained actions have been fetched again after the post.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Tell others why' })).toBeNull());
  await screen.findByText('It was time');
  // It is also shown at the top of the page.
  renderWithSheets(<LeaderPost bot={await read(reference)} />);
  // The first render is still mounted, so the text is expected once in the actions and once in the
  // leader's post.
  await waitFor(() => expect(screen.getAllByText('It was time')).toHaveLength(2));
});
