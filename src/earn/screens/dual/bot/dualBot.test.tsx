/*
 * Runs the bot's page and some of its parts against a simulated server whose clock and prices the
 * tests can move. Tests of whole flows open a demo bot with `openBot`, act through its menu, and
 * compare the result with `latest`, which asks the server again. States that are hard to reach are
 * built by copying a fetched bot, changing some fields and rendering a component with the copy.
 */
import { act, screen, within } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { dualBots } from '@/earn/dual/dualForTests';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import { startDualBot } from '@/earn/dual/strategies/startDualBot';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { DualBotRow } from '@/earn/screens/dual/orders/DualBotRow';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { CancelOrderReminder } from './CancelOrderReminder';
import { CurrentRound } from './CurrentRound';
import DCTransferAction from './DCTransferAction';
import { endOf, isOwnCycle, openBot } from './openBotForTests';
import { TransferNotice } from './TransferNotice';

const { simulate } = sandboxAtNoonForTests();
afterEach(discardSheets);

/** Creates a bot whose settings can be changed, as the demo user has none. It buys BTC at 1% below the price. */
const startBounded = async () => {
  // The distance is in percent, as in the form: the test below enters 2 and then reads "0.02" from
  // the bot.
  const choice = {
    kind: 'price_limit_bound',
    inputs: { distance: '1' },
    amount: '200',
    reinvests: true,
  } as const;
  // "USDXO" is the currency of the index price.
  const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
  const [product] = await queries.fetch(strategyProducts(choice.kind, pair, choice.inputs));
  if (!product) throw new Error('There is no product');
  await startDualBot({ ...choice, product }, () => {});
  // `choose` looks for one dialog and fails if it finds two, so sheets left open have to go before
  // the next action.
  act(discardSheets);
  // The first investment is placed after some seconds.
  await simulate('clock', { shift: minute });
  // `openBot` searches this list, so it is refreshed after the bot has been created and its first
  // investment placed.
  await queries.refresh(dualBots.key);
};

test('new settings and transfers are shown as pending, and apply from the next round', async () => {
  await startBounded();
  // `bot` is a snapshot from before the changes. The investment and the end of the round are
  // compared with it further down.
  const { bot, user, choose, latest } = await openBot((one) => one.sub_order_type === 'price_limit_bound');
  await choose('Change settings');
  const distance = await screen.findByRole('textbox', { name: 'Below the market price by' });
  // Typing appends to the text in the field: without this, 2 after an existing 1 would become 12.
  await user.clear(distance);
  await user.type(distance, '2');
  await user.click(screen.getByRole('button', { name: 'Save for the next round' }));
  await screen.findByText('The bot uses these settings from its next investment on');
  act(discardSheets);
  await user.click(screen.getByRole('tab', { name: 'Settings' }));
  await screen.findByText('next round');

  await choose('Add money');
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '200');
  await user.click(await screen.findByRole('button', { name: 'Add 200 USDT' }));
  await screen.findByText('Add money: 200 USDT (pending)');
  act(discardSheets);
  await user.click(screen.getByRole('tab', { name: 'Overview' }));
  // Asks whether to cancel the transfer of 200 USDT. It stays pending.
  await user.click(await screen.findByText('Cancel'));
  await user.click(await screen.findByRole('button', { name: 'Keep it' }));
  // `startBotAction` finds a reason to block this action, so an explanation opens instead of the
  // transfer form.
  await choose('Take out');
  await screen.findByText('Not possible yet');
  await user.click(screen.getByRole('button', { name: 'Got it' }));

  // The distance of 2% is a fraction here. The investment doesn't include the pending transfer yet.
  const { prepare_conf, auto_static } = await latest();
  // New settings wait in `prepare_conf`, and the investment still equals that of the snapshot.
  expect([prepare_conf?.price_limit_bound, auto_static?.investment]).toEqual([
    '0.02',
    bot.auto_static?.investment,
  ]);
  // The price rises, so the bot keeps its USDT and reinvests it.
  await simulate('price', { coin: 'BTC', factor: 1.1 });
  // One minute after the end of the old round, so that the next one has begun.
  await simulate('clock', { time: endOf(bot) + minute });
  // The value has moved from the pending `prepare_conf` to `hm_order_conf`, which holds the
  // settings in use.
  expect(await latest()).toMatchObject({ hm_order_conf: { price_limit_bound: '0.02' } });
});

test('a pending close can be cancelled', async () => {
  const { user, choose, latest } = await openBot();
  const end = async () => {
    await choose('Close the bot');
    // The button in the sheet has the same name as the action just chosen, so the search is
    // limited to this dialog.
    const sheet = within(await screen.findByRole('dialog', { name: 'Close this bot?' }));
    await user.click(sheet.getByRole('button', { name: 'Close the bot' }));
    await screen.findByText(/^This bot ends on/);
  };
  await end();
  // The server needs some seconds to process the close. Only then can it be cancelled.
  await simulate('clock', { shift: minute });
  await user.click(await screen.findByRole('button', { name: /Keep it running/ }));
  await screen.findByText('Closing the bot was cancelled');
  // Asks the server, as the message alone doesn't prove that the bot runs again with nothing
  // pending.
  expect(await latest()).toMatchObject({ sub_state: 'running', prepare_state: 'none' });
});

// The table holds offsets instead of times, because it is built when the file loads, before a test
// has its clock. With `-minute`, the round ended a minute ago and the text can't announce a future
// end.
test.each([
  ['over but not paid out', -minute, 'This bot is about to end'],
  ['still running', minute, /^This bot ends on/],
])('a pending close can be cancelled while the round is %s', async (_, remainingTime, text) => {
  const bot = (await queries.fetch(dualBots)).find(isOwnCycle);
  if (!bot?.current_invest) throw new Error('There is no such bot');
  const round = { ...bot.current_invest, expire_time: now() + remainingTime };
  // A copy, so the cached bot and the one on the server stay as they are.
  const closing = { ...bot, sub_state: 'user_closed', prepare_state: 'none', current_invest: round } as const;
  const Page = () => <CancelOrderReminder bot={closing} />;
  await openPageForTests({ Page }, 'Page');
  await screen.findByText(text);
  expect(screen.getByRole('button', { name: /Keep it running/ })).toBeTruthy();
});

test('a pending transfer of a closing bot can still be cancelled, as it blocks early redemption', async () => {
  const bot = (await queries.fetch(dualBots)).find(isOwnCycle);
  if (!bot) throw new Error('There is no such bot');
  // With a coin in the bill, the notice doesn't have to fall back to the coin of the first
  // investment.
  const transfer_bill = { type: 'transfer_out', amount: '50', coin: 'USDT' } as const;
  const closing = { ...bot, sub_state: 'user_closed', prepare_state: 'none', transfer_bill } as const;
  await openPageForTests({ Page: () => <TransferNotice bot={closing} /> }, 'Page');
  await screen.findByText('Take out: 50 USDT (pending)');
  expect(screen.getByRole('button', { name: /Cancel/ })).toBeTruthy();
});

test('a bot with a single investment is shown as ending, without a button to close it', async () => {
  const bot = (await queries.fetch(dualBots)).find(isOwnCycle);
  if (!bot) throw new Error('There is no such bot');
  // Bots with this tag end after one investment.
  const single = { ...bot, invest_tag: 'autoManualBuytheDip' } as const;
  const Page = () => (
    <>
      <DualBotRow bot={single} />
      <CurrentRound bot={single} price={undefined} />
    </>
  );
  await openPageForTests({ Page }, 'Page');
  for (const text of ['Ending', 'Round ends', 'Back with interest'])
    expect(await screen.findByText(text)).toBeTruthy();
  // Checked after the texts have appeared. On a page that is still empty, the missing button would
  // prove nothing.
  expect(screen.queryByRole('button', { name: 'Close the bot' })).toBeNull();
});

test.each([
  ['REJECTED', '0', 'No investment is running right now'],
  ['PARTIAL_FILLED', '0.01', 'Being placed'],
  // The filled part runs until the end of the term.
  ['CANCELLED', '0.01', /^Ends .*, in/],
] as const)('describes a round that is %s with %s filled', async (investment_state, dual_filled, text) => {
  const bot = (await queries.fetch(dualBots)).find(isOwnCycle);
  if (!bot?.current_invest) throw new Error('There is no such bot');
  // The overrides come after the spread, or the values of the fetched round would win. An end one
  // day ahead keeps the term running, so the state and the filled amount decide the text.
  const round = { ...bot.current_invest, investment_state, dual_filled, expire_time: now() + day };
  const Page = () => <CurrentRound bot={{ ...bot, current_invest: round }} price={undefined} />;
  await openPageForTests({ Page }, 'Page');
  expect(await screen.findByText(text)).toBeTruthy();
});

test('explains that nothing can be taken out if the bot needs all its money', async () => {
  // The maximum of 0 is below the minimum of 0.01, so no amount can be valid.
  vi.spyOn(DCAutoApi, 'transferLimits').mockReturnValue(of({ min_amount: '0.01', max_amount: '0' }));
  const { user, choose } = await openBot();
  await choose('Take out');
  await screen.findByText("You can't take out a part right now");
  // 5 exceeds the maximum of 0. The explanation has to remain instead of giving way to a message
  // about the limit.
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '5');
  expect(await screen.findByText("You can't take out a part right now")).toBeTruthy();
});

test('a form for the next investment stays closed if another device has closed the bot', async () => {
  const bot = (await queries.fetch(dualBots)).find(isOwnCycle);
  if (!bot) throw new Error('There is no such bot');
  // Closes the bot through the API, past the app's own action. The `bot` passed below therefore
  // still describes it as it was before.
  await firstValueFrom(DCAutoApi.close(bot.hm_order_id, bot.hm_order_type));
  await openPageForTests(
    { Page: () => <DCTransferAction direction="out" bot={bot} onDone={() => {}} /> },
    'Page',
  );
  await screen.findByText(/^Something changed/);
  expect(screen.queryByRole('textbox', { name: 'Amount' })).toBeNull();
});
