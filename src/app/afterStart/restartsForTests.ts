import type { Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, vi } from 'vitest';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import type { FollowUpHandler } from '@/change/recovery/followUps';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import * as notices from '@/component/alert/showPersistentNotice';
import { customAssets } from '@/futures/account/futuresAccount';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { resumeFollowUps } from './resumeFollowUps';

// Tools for tests that close the app during a change, and start it again.

/** Manual futures orders and spot orders are both sent to this path. */
export const orderPath = '/futureApiHostV2/apis/fapi/v2/order';

/** Starts a sandbox for each test of a file, with the demo user signed in. */
export const restartsForTests = () => {
  let sandbox: Sandbox;
  let running: Subscription[] = [];
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
    syncServerTime(sandbox.clock.now());
    setDependenciesForTests(sandbox.origin, signedIn);
    forgetPendingChanges();
    await loadAllTexts();
    running = [customAssets.values$.subscribe()];
  });
  afterEach(() => {
    for (const one of running) one.unsubscribe();
    syncServerTime(Date.now());
    return sandbox.close();
  });

  const startApp = () => {
    running.push(resumeFollowUps());
  };
  /** Clears what the app has in memory, and keeps what is stored. Another user can be signed in at the next start. */
  const closeApp = (userId = signedIn.getUserId()) =>
    setDependenciesForTests(sandbox.origin, { ...signedIn, getUserId: () => userId });
  return {
    /** The sandbox of the current test. */
    sandbox: () => sandbox,
    /** The server executes the next request to this path, but the app gets no response. */
    loseNextResponse: (path: string) => sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 }),
    /** Starts the search for requests without a response, and their next steps. */
    startApp,
    closeApp,
    restartApp: (userId = signedIn.getUserId()) => {
      closeApp(userId);
      startApp();
    },
  };
};

/** Requests are searched for every 5 seconds. */
const noticeTimeout = 12_000;

/** Notices that are shown from now on. */
export const watchNotices = () => {
  const show = vi.spyOn(notices, 'showPersistentNotice');
  const shown = () => show.mock.calls.flatMap(([notice]) => (typeof notice === 'object' ? notice : []));
  const findButton = () => shown().findLast(({ next }) => next)?.next;
  return {
    /** Waits for a notice with this text. */
    findNotice: (text: string) =>
      vi.waitFor(() => expect(shown().at(-1)?.content).toContain(text), noticeTimeout),
    /** Waits for a notice with a button, and presses it. */
    pressNoticeButton: async () => {
      await vi.waitFor(() => expect(findButton()).toBeDefined(), noticeTimeout);
      findButton()?.open();
    },
  };
};

/** What remains of a follow-up whose request was found after a restart. `reply`: what its `find` has returned. */
export const remainingOf = async <Data, Reply>(
  handler: FollowUpHandler<Data, Reply>,
  data: Data,
  { reply }: { reply: Reply },
) => handler.remaining?.(data, { reply, since: 0, completed: [], isChangedSince: false });
