/*
 * Checks a reversal that is interrupted between its two orders. The response to the closing order
 * is lost, and the app restarts once the long position is gone. Pressing the button of the notice
 * must then open the short position.
 */
import { NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AlertOb } from '@/component/alert/AlertOb';
import { reverseWithRequest } from '@/futures/reverse/reverseManual';
import { openLong, pair, readPositions } from './futuresOrdersForTests';
import { orderPath, restartsForTests, watchNotices } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { loseNextResponse, restartApp } = restartsForTests();

test('offers to open the opposite position after a restart, if only the old one was closed', async () => {
  const { position_id } = await openLong();
  const sell = {
    symbol: pair.symbol,
    side: 'SELL',
    position_side: 'BOTH',
    type: 'MARKET_QTY',
    amount: '0.02',
  } as const;
  // Both steps use the same order: the first 0.02 closes the long position, and the second 0.02
  // opens a short one.
  const [closeLong, openShort] = [sell, sell];
  await loseNextResponse(orderPath);
  void reverseWithRequest(
    position_id,
    [closeLong, openShort],
    () => NEVER,
    () => {},
  );
  await vi.waitFor(async () => expect(await readPositions()).toEqual([]));
  const { pressNoticeButton } = watchNotices();
  restartApp();
  await pressNoticeButton();
  await vi.waitFor(async () => expect(await readPositions()).toMatchObject([{ position_side: 'SHORT' }]));
  // Counts the questions of the whole test, before and after the restart.
  expect(AlertOb).toHaveBeenCalledOnce();
});
