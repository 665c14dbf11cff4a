/*
 * Checks how `deleteText` ends when the server answers that the text is already deleted: accepted
 * for a plain deletion, rejected if a measure against the author was requested.
 */
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { deleteText } from './deleteText';

const server = exchangeForTests();

test.each([
  ['counts a text as deleted if somebody else has deleted it', false, 'accepted'],
  ['reports that its author was not banned in this case', true, 'rejected'],
])('%s', async (_, isSilenced, status) => {
  await server.simulate('faults', { path: '/kolCApi/comment', kind: 'errorCode', code: 50001300, times: 1 });
  // Separate ids keep the two cases apart.
  const target = { kind: 'comment', id: `deleted${isSilenced}` } as const;
  expect(await deleteText(target, { isAllDeleted: false, isSilenced })).toMatchObject({ status });
});
