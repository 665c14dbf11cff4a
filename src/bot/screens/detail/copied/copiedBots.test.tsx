/*
 * Checks two lists on the page of a copy: the bots that already belong to it, and the leader's
 * running strategies that it can still add. The first is rendered from a hand-written record, the
 * second from a sandbox copy whose own list of bots is emptied.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { firstOf } from '@/bot/change/changesForTests';
import { isFollow } from '@/bot/read/follows';
import { AddRunningStrategies } from '@/bot/screens/copy/AddRunningStrategySheet';
import { withData } from '@/bot/screens/detail/botDataForTests';
import { SheetHost } from '@/component/sheet/SheetHost';
import { CopiedBots } from './CopiedBots';

exchangeForTests();

// The `$` matters: for the first two statuses nothing may follow the id, so a bot that is still
// closing isn't yet called ended.
test.each([
  ['prepare', /7$/],
  ['canceling', /7$/],
  ['closed', /7 · ended$/],
])('lists a bot of a copy with the status "%s" as %s', async (order_status, text) => {
  // Both lists refer to the bot by the same id, but only the second one carries its status.
  const group_info = {
    group_sub_order_types: [{ hm_order_id: '7', hm_order_type: 'grid_v5' }],
    sub_order_list: [{ hm_order_id: '7', order_status }],
  };
  render(<CopiedBots bot={withData(await firstOf('copy_bot'), { group_info })} />);
  expect(screen.getByText(text)).toBeTruthy();
});

/** A copy of a trader that follows none of the running strategies yet. */
const newCopyOfTrader = async (settings = {}) => {
  // The filter skips a `copy_bot` that follows nobody, such as a leader's own. `settings` is
  // spread last, so a test can override any field.
  const copy = await firstOf('copy_bot', (bot) => isFollow(bot));
  return withData(copy, { sub_order_ids: [], ...settings });
};

test.each([
  ['FIX_RATIO', / · \d+%$/],
  ['FIX_AMOUNT', /^[^%]+$/],
])('lists running strategies for a copy of the type %s as %s', async (follow_type, name) => {
  render(
    <>
      <AddRunningStrategies copy={await newCopyOfTrader({ follow_type })} />
      <SheetHost />
    </>,
  );
  await userEvent.click(await screen.findByText('Add running strategies'));
  // The leader's shares say nothing about a copy with a fixed amount for each strategy.
  expect(await screen.findAllByRole('checkbox', { name })).toHaveLength(2);
});

test('offers running strategies of the leader only while the copy runs', async () => {
  const newCopy = await newCopyOfTrader();
  // Waiting for the button first proves that it was there, so its absence after the second render
  // comes from `isRunning` alone.
  const { rerender } = render(<AddRunningStrategies copy={newCopy} />);
  await screen.findByText('Add running strategies');
  rerender(<AddRunningStrategies copy={{ ...newCopy, isRunning: false }} />);
  expect(screen.queryByText('Add running strategies')).toBeNull();
});
