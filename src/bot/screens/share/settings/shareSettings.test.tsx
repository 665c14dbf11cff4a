/*
 * Runs the sharing settings and the list of investors against a simulated exchange, and checks
 * both what the page says and what was saved. Most tests start with `openSettings`, change
 * something through the user's controls, and then compare the page with `readSaved`. The simulated
 * exchange also injects failures and switches bots to invite-only. As such a switch happens behind
 * the page's back, the cached queries have to be refreshed before the page can show it.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { readBot } from '@/bot/change/readBot';
import { copyOrders } from '@/bot/copy/copyRequest';
import { sendCopies } from '@/bot/copy/sendCopies';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishedBot } from '@/bot/published/publishedBot';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import GridFuturesLockedOrderShareHistory from './GridFuturesLockedOrderShareHistory';
import GridOrderShareSettings from './GridOrderShareSettings';

/**
 * Gives the tests control over the simulated exchange: failing requests and the invite-only state
 * of a bot.
 */
const sandbox = exchangeForTests();

/**
 * Opens the page for a running spot grid of the demo account, or for the bot in `params`. `readSaved` always returns the settings
 * of the grid.
 */
const openSettings = async (params: object = {}) => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }),
  );
  const [bot] = orders;
  // Stops with a clear message here, as the id and type are needed for the page and for
  // `readSaved`.
  if (!bot) throw new Error('No grid runs');
  const { id, orderType } = bot;
  // `params` is spread last, so a test can replace the id and type of the grid or add a copy type.
  // `Home` gives the Back button a page to return to.
  const user = await openPageForTests(
    { Home: () => 'Home', GridOrderShareSettings },
    'GridOrderShareSettings',
    { orderId: id, orderType, ...params },
  );
  const readSaved = () => firstValueFrom(GridV4FuturesShareRatio.getOrderShareInfo(id, orderType));
  // `bot` is the grid too, even if `params` opened the page for another one.
  return { user, readSaved, bot };
};

test('hides the link until changed settings are published', async () => {
  const { user, readSaved } = await openSettings();
  await screen.findByRole('button', { name: 'Copy the link' });
  await user.click(screen.getByRole('button', { name: 'Change your share' }));
  const field = screen.getByRole('textbox', { name: 'Your share of their gain' });
  // 60 is above the limit, so the field shows an error but stays open for the correction below.
  await user.type(field, '60');
  expect(screen.getByRole('alert').textContent).toBe('At most 50%');
  // `type` appends to the existing text, so the field has to be emptied first.
  await user.clear(field);
  await user.type(field, '12.5');
  // Whoever started the bot by the link now would pay the previous share.
  expect(screen.queryByRole('button', { name: 'Copy the link' })).toBeNull();
  await user.click(screen.getByRole('switch', { name: 'Hide the settings' }));
  expect(screen.queryByRole('button', { name: /^Write about it/ })).toBeNull();
  // Leaving with unsaved changes asks first. Staying keeps the edits, and the saved settings are
  // still the old ones, which shows that nothing was sent before the publish button was pressed.
  await user.click(screen.getByRole('button', { name: 'Back' }));
  await user.click(await screen.findByRole('button', { name: 'Stay here' }));
  expect((await readSaved()).parameter_hidden).toBe(false);

  await user.click(screen.getByRole('button', { name: 'Let others follow it' }));
  await screen.findByRole('button', { name: 'Copy the link' });
  // The typed percentage is saved as a fraction: 12.5 / 100 = 0.125. `toMatchObject` ignores other
  // fields of the reply.
  expect(await readSaved()).toMatchObject({
    share_ratio: '0.125',
    parameter_hidden: true,
    // Defaults that the user has not changed.
    enable_follow_closed: true,
    allow_parameter_hidden: true,
  });
  // The bot is published now, and nothing has changed since.
  const save = await screen.findByRole<HTMLButtonElement>('button', { name: 'Save' });
  expect(save.disabled).toBe(true);
  expect(screen.queryByRole('button', { name: 'Let others follow it' })).toBeNull();
});

test('a one-click position is never called a bot, also after it is published', async () => {
  const symbol = pairForTests('BTC.PERP/USDT');
  // Without cached leverage tiers, the position is rejected.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const positionRequest = {
    symbol,
    side: 'BUY',
    leverage: 2,
    investInfo: { invest: '100' },
    mode: 'Market',
  } as const;
  // The empty callback replaces the message about the outcome.
  const outcome = await openOneClick({ ...positionRequest, available: '1000' }, () => {});
  // The position's id exists only in an accepted reply. Throwing here shows the actual outcome
  // instead of a confusing failure later.
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  // Replaces the grid's id and type, so the page takes the texts for positions.
  const { user } = await openSettings({ orderId: outcome.reply.hm_order_id, orderType: 'futures_lite' });
  // Others can then copy it only while it is open, which is checked before it is published.
  await user.click(await screen.findByRole('switch', { name: 'Follow it once it has ended' }));
  await user.click(await screen.findByRole('button', { name: 'Let others follow it' }));
  // `findAllByText` accepts the message in more than one place, where `findByText` would throw.
  await screen.findAllByText('You allow others to open the same position');
  // The word boundaries let words such as "both" pass, and the `i` flag also catches "Bot".
  expect(screen.queryByText(/\bbot\b/i)).toBeNull();
});

test('sends a share that was changed while the previous one was being sent', async () => {
  const { user, readSaved } = await openSettings();
  await user.click(await screen.findByRole('button', { name: 'Change your share' }));
  const field = screen.getByRole('textbox', { name: 'Your share of their gain' });
  await user.clear(field);
  await user.type(field, '20');
  // The label depends on whether the bot was published before.
  const send = screen.getByRole<HTMLButtonElement>('button', { name: /^(Save|Let others follow it)$/ });
  // The click starts sending 20, and the field is changed to 5 without waiting for the reply.
  await user.click(send);
  await user.clear(field);
  await user.type(field, '5');
  // Waits for the first request to end, as the second click has to start a new one.
  await waitFor(() => expect(send.getAttribute('aria-busy')).toBe('false'));
  // The first request carried the share at the time of the click, 20 / 100 = 0.2, and not the 5
  // typed later.
  expect((await readSaved()).share_ratio).toBe('0.2');
  // The 5 still differs from the saved 20, so it can be sent, and arrives as 5 / 100 = 0.05.
  await user.click(send);
  await waitFor(async () => expect((await readSaved()).share_ratio).toBe('0.05'));
  // The button is disabled again once the typed share equals the saved one.
  await waitFor(() => expect(send.disabled).toBe(true));
});

test('the terms of a copy are read-only, and a failed load offers a retry', async () => {
  // The first request for the settings fails.
  await sandbox.simulate('faults', {
    path: '/kolFApi/fetch_or_create_trading_bot_order_v2',
    kind: 'errorCode',
    times: 1,
  });
  // With this copy type, the bot counts as a copy of a leader's bot.
  const { user } = await openSettings({ copyType: 'rebalance_copy_trade' });
  // The simulated failure applies once, so this second attempt succeeds.
  await user.click(await screen.findByRole('button', { name: 'Try again' }));
  const hide = await screen.findByRole<HTMLInputElement>('switch', { name: 'Hide the settings' });
  await waitFor(() => expect(hide.disabled).toBe(true));
  // Followers pay the leader instead.
  expect(screen.queryByText('Your share of their gain')).toBeNull();
  expect(screen.queryByRole('button', { name: 'Let others follow it' })).toBeNull();
  // Nothing can be edited here, so no unsaved change hides the link, unlike in the first test.
  expect(screen.getByRole('button', { name: 'Copy the link' })).toBeTruthy();
});

test('lists users who invested through the link of a futures grid', async () => {
  SymbolDataProvider.init();
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['future_grid_v4'] }),
  );
  const [order] = orders;
  if (!order) throw new Error('No futures grid runs');
  const { id, orderType } = order;
  // Has to come before the bot is read below, since `publishedBot` finds only what others can
  // copy.
  await publishForTests(order, { share: '10', isHidden: false });
  // Calls the query function directly, so the answer doesn't come from the query cache.
  const bot = await firstValueFrom(from(publishedBot({ id, type: orderType }).queryFn()));
  if (!bot) throw new Error('Nobody can copy it');
  const choice = { amount: '400', isCompounding: false, takeProfit: '', stopLoss: '' };
  // The last argument is the id of the request.
  await firstValueFrom(sendCopies(copyOrders(bot, choice), 'came by the link'));
  await openPageForTests(
    { Home: () => 'Home', GridFuturesLockedOrderShareHistory },
    'GridFuturesLockedOrderShareHistory',
    { orderId: id, orderType },
  );
  // The signed-in user has copied their own bot, so the list contains their name.
  await screen.findByText(/Demo/);
  // The total in the header, and the row.
  expect(screen.getAllByText('400.00')).toHaveLength(2);
  // The number of users.
  expect(screen.getByText('1')).toBeTruthy();
});

test('copies an invitation code', async () => {
  const { user } = await openSettings();
  await user.click(await screen.findByRole('button', { name: /^Your invitation codes/ }));
  // Limits the search to the sheet, so a similar button on the page behind it can't match.
  const sheet = within(await screen.findByRole('dialog'));
  await user.click(await sheet.findByRole('button', { name: /Default/ }));
  // The pattern spans the whole text, so a link or a label around the code would fail.
  expect(await navigator.clipboard.readText()).toMatch(/^\w+$/);
});

test('does not say that others can follow a bot that only invited users can copy', async () => {
  const { user, bot } = await openSettings();
  // Set after the page was opened, so the refresh below is what makes the page notice it.
  await sandbox.simulate('bots/invite-only', { hm_order_id: bot.id, isInviteOnly: true });
  await queries.refresh(['inviteOnly']);
  await screen.findByText('Only people whom you have invited can follow this bot.');
  // Some setting has to change, as the button is disabled without changes.
  await user.click(screen.getByRole('switch', { name: 'Hide the settings' }));
  await user.click(screen.getByRole('button', { name: /^(Save|Let others follow it)$/ }));
  await screen.findByText('Saved');
  // Checked after "Saved" has appeared, because a missing message would prove nothing while the
  // request is still running.
  expect(screen.queryByText('You allow others to follow your bot')).toBeNull();
  // Restores the bot and drops the cached answer, so that a later test that picks the same grid
  // doesn't find it invite-only.
  await sandbox.simulate('bots/invite-only', { hm_order_id: bot.id, isInviteOnly: false });
  await queries.drop(['inviteOnly']);
});

test('does not say that others can follow a bot that has ended meanwhile', async () => {
  const { user, bot } = await openSettings();
  await user.click(await screen.findByRole('switch', { name: 'Follow it once it has ended' }));
  // The label depends on whether the bot was published before.
  const send = await screen.findByRole('button', { name: /^(Save|Let others follow it)$/ });
  await user.click(send);
  // The first sending has to finish, with its message shown, before the bot is closed. The rest of
  // the test is about the second sending.
  await waitFor(() => expect(send.getAttribute('aria-busy')).toBe('false'));
  await screen.findAllByText('You allow others to follow your bot');
  // The notice serves as a signal: it shows while the bot runs and disappears once the page has
  // learned that the bot ended. Waiting for that makes sure the next click happens in the ended
  // state.
  await sandbox.simulate('bots/invite-only', { hm_order_id: bot.id, isInviteOnly: true });
  await queries.refresh(['inviteOnly']);
  const inviteOnlyText = 'Only people whom you have invited can follow this bot.';
  await screen.findByText(inviteOnlyText);
  await cancelSingleOrder(bot);
  await waitFor(() => expect(screen.queryByText(inviteOnlyText)).toBeNull());
  await user.click(screen.getByRole('switch', { name: 'Hide the settings' }));
  // Uses the button found earlier, whatever its label says by now.
  await user.click(send);
  await screen.findByText(/^This has changed or ended in the meantime/);
  expect(screen.queryByText('You allow others to follow your bot')).toBeNull();
});

test('does not say that others can follow an ended bot after the user has excluded that', async () => {
  const { user, bot, readSaved } = await openSettings();
  const late = await screen.findByRole('switch', { name: 'Follow it once it has ended' });
  // Makes sure that the page has loaded and that the bot was not published before, which the steps
  // below rely on.
  await screen.findByRole('button', { name: 'Let others follow it' });
  await cancelSingleOrder(bot, { onOutcome: () => {} });
  // Reads the bot again after closing it, before the switch is used.
  await firstValueFrom(readBot(bot));
  await user.click(late);
  // The bot was never published, and can't be any more.
  await user.click(await screen.findByRole('button', { name: 'Save' }));
  await screen.findByText('Saved');
  // The choice is saved although the bot has ended, so the missing message isn't due to a failed
  // request.
  expect((await readSaved()).enable_follow_closed).toBe(false);
  expect(screen.queryByText('You allow others to follow your bot')).toBeNull();
});
