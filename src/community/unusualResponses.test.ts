import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { HostConfigManager } from '@/network/host/HostConfigManager';
import { hosts } from '@/network/request/requests';
import { announcementListGet, notificationGroupGet, notificationListGet } from './messages/messageRequests';

const { simulate } = exchangeForTests();
// Requests for messages read their hosts from `HostConfigManager`, which doesn't know the sandbox.
beforeEach(() => {
  HostConfigManager.shared.config = hosts();
});

// After the last page, servers send the cursor "0", "" or null.
test.each([
  ['lastCursor0', notificationListGet],
  ['lastCursorBlank', notificationListGet],
  ['lastCursorNull', announcementListGet],
])('recognizes the last page of messages: %s', async (kind, fetchMessages) => {
  await simulate('responses', { kind });
  const { rows, next } = await firstValueFrom(fetchMessages({ limit: 100 }));
  expect(rows.length).toBeGreaterThan(0);
  expect(next).toBeUndefined();
});

// The groups have unknown names, or none.
test.each(['unknownValues', 'noAssumedFields'])(
  'shows messages although their groups are unreadable: %s',
  async (kind) => {
    await simulate('responses', { kind });
    const groups = await firstValueFrom(notificationGroupGet());
    // Without readable groups, the app offers all message types that it knows.
    expect(groups).toHaveLength(14);
    const lists = await Promise.all(
      groups.map(({ group }) => firstValueFrom(notificationListGet({ group, limit: 5 }))),
    );
    expect(lists.flatMap(({ rows }) => rows).length).toBeGreaterThan(0);
  },
);
