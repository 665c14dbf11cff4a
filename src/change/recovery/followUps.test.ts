import { of, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import * as notices from '@/component/alert/showPersistentNotice';
import { now } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { maxDeliveryTime, ownPendingRequestsKey } from './pendingRequests';
import { readRequests, updateRequests } from './storedRequests';
import { type FollowUpHandlers, trackRequests } from './trackRequests';

// The first request has closed a position. The second one was to open the opposite one, and its response was lost.
test.each([
  ['offers the second step again if its request never arrived', of(undefined), 'not opened', true],
  [
    'does not offer the second step again if its result is unclear',
    throwError(() => new Error('Several orders match')),
    'change_undecided',
    false,
  ],
])('%s', async (_, found, content, hasButton) => {
  setDependenciesForTests('http://localhost');
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const key = await ownPendingRequestsKey('position');
  const request = {
    since: 0,
    time: now() - maxDeliveryTime,
    kind: 'futures.reverse',
    fingerprint: '',
    step: '',
  } as const;
  await updateRequests(key, () => [
    // The position was closed. The step that follows is to open the opposite one.
    { ...request, id: 'close', reply: true, waitsFor: 'followUp', followUp: { kind: 'futures.reverse' } },
    // This is that step, so it replaces the follow-up of the first request. `isDone`: no third step follows.
    {
      ...request,
      id: 'open',
      waitsFor: 'response',
      followUp: { kind: 'futures.openReversed', replacedId: 'close', isDone: true },
    },
  ]);
  const handler = {
    find: () => found,
    noticeTitle: () => '',
    noticeText: () => 'not opened',
    run: async () => true,
  };
  const handlers = { 'futures.reverse': async () => handler, 'futures.openReversed': async () => handler };
  const following = trackRequests(handlers as unknown as FollowUpHandlers).subscribe();
  onTestFinished(() => following.unsubscribe());
  await vi.waitFor(() => expect(showNotice.mock.lastCall?.[0]).toMatchObject({ content }), 8000);
  const notice = showNotice.mock.lastCall?.[0];
  expect(typeof notice === 'object' && notice.next !== undefined).toBe(hasButton);
  // The user closes the notice.
  showNotice.mock.results.at(-1)?.value.unsubscribe();
  await vi.waitFor(() => expect(readRequests(key)).toEqual([]));
});
