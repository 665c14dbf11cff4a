import { firstValueFrom, of } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { type Expert, kolDetailGet, toLinks } from './expert';
import { followKol, unFollowKol } from './following';

const server = exchangeForTests();
const path = '/tradeServiceHost/follow/';

/** "leader2" is an expert of the sandbox. */
const fetchExpert = async (kol_id = 'leader2'): Promise<Expert> => {
  const expert = await firstValueFrom(kolDetailGet({ kol_id }));
  if (!expert) throw new Error('There is no such expert');
  return expert;
};

test('follows an expert, and unfollows only after a confirmation', async () => {
  await followKol(await fetchExpert());
  expect(await fetchExpert()).toMatchObject({ name: 'Oskar Steps', isExpert: true, followed: true });

  // The function stands for the confirmation dialog.
  expect(await unFollowKol(await fetchExpert(), () => of(false))).toMatchObject({ status: 'stopped' });
  // Rejections are sent with the HTTP status 200.
  await server.simulate('faults', { path, kind: 'errorCode', code: 4001, times: 1 });
  expect(await unFollowKol(await fetchExpert(), () => of(true))).toMatchObject({ status: 'rejected' });
  expect(await fetchExpert()).toMatchObject({ followed: true });

  // The server accepts the request, but its response is lost. The app then reads the new state.
  await server.simulate('faults', { path, kind: 'lostResponse', times: 1 });
  expect(await unFollowKol(await fetchExpert(), () => of(true))).toMatchObject({ status: 'accepted' });
  expect(await fetchExpert()).toMatchObject({ followed: false });
});

test('accepts only HTTPS links without a user name', () => {
  const urls = [
    'https://x.com/mira',
    'javascript:alert(1)',
    'http://plain.example',
    'https://velkor.com@evil.example/sign-in',
    'no address',
  ];
  expect(toLinks(urls.map((url) => ({ type: 'website', url })))).toEqual(['https://x.com/mira']);
  expect(toLinks(undefined)).toEqual([]);
});
