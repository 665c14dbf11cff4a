import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { getReferralCode, resetLocalReferralCode } from '@/account/referral/pendingReferralCode';
import { AccountAction } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { getShareUriBySharedId } from '@/bot/share/shareUri';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { redPacketShareLink } from '@/rewards/redPackets/packetLink';
import { publishedBotLink } from './links';
import { openPublicLink } from './publicLink';
import { openPublicPath } from './publicPaths';

/** Pages that links can open, with the parameters that they may set. */
const pages = new Map([
  ['SharedBot', ['shareId']],
  ['BotFeedDetail', ['hmOrderId', 'hmOrderType', 'from']],
  ['PreSignUpPage', []],
  ['RedPacket', ['gift_box_token']],
]);
const published = { hmOrderType: 'grid_v5', hmOrderId: '12', from: 'share' };

// Path, account, the page that opens, and the stored invitation code. Codes are ignored if the account already has an inviter
// (`recommender_code`), or if they contain other characters than a code. The sign-up page only opens for guests.
test.each<[string, object, [page: string, params?: object] | undefined, string | null]>([
  ['/a/s5s39y?l=en', {}, ['SharedBot', { shareId: 's5s39y' }], null],
  ['/sr/s5s39y', { userId: '1' }, ['SharedBot', { shareId: 's5s39y' }], null],
  ['/copy_bot/grid_v5/12?inviteCode=ANN', {}, ['BotFeedDetail', published], 'ANN'],
  [
    '/copy_bot/grid_v5/12?inviteCode=ANN',
    { userId: '1', recommender_code: 'BEN' },
    ['BotFeedDetail', published],
    null,
  ],
  ['/de/signUp?r=leader-1', {}, ['PreSignUpPage', undefined], 'leader-1'],
  ['/signUp?r=ANN', { userId: '1', recommender_code: 'BEN' }, undefined, null],
  ['/signUp?r=Your%20account%20is%20locked', {}, ['PreSignUpPage', undefined], null],
  // "../x" is no share id.
  ['/a/%2e%2e%2fx', {}, undefined, null],
])('opens %s for the account %o', async (path, account, opened, code) => {
  resetLocalReferralCode();
  dispatch(AccountAction.init, account);
  enableDeepLinks(pages);
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  openPublicPath(path);
  expect(navigateTo.mock.calls).toEqual(opened ? [opened] : []);
  expect(await firstValueFrom(getReferralCode())).toBe(code);
  navigateTo.mockRestore();
});

test('opens the links that the app creates, and none of other hosts', () => {
  setDependenciesForTests('https://velkor.test');
  vi.stubEnv('EXPO_PUBLIC_LINK_HOST', 'https://go.velkor.link');
  dispatch(AccountAction.init, {});
  enableDeepLinks(pages);
  const navigateTo = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  const link = getShareUriBySharedId({ sharedId: 'x1', orderType: 'smart_rebalance', locale: 'de' });
  expect(openPublicLink(link)).toBe(true);
  expect(openPublicLink(publishedBotLink({ id: '12', type: 'grid_v5' }, 'ANN'))).toBe(true);
  expect(openPublicLink(redPacketShareLink('CALMWATERS22'))).toBe(true);
  expect(navigateTo.mock.calls).toEqual([
    ['SharedBot', { shareId: 'x1' }],
    ['BotFeedDetail', published],
    ['RedPacket', { gift_box_token: 'CALMWATERS22' }],
  ]);
  // Other hosts, no page, another protocol, and texts that are no URLs.
  for (const other of [
    'https://evil.test/a/x1',
    'https://evil.test/?page=RedPacket',
    'https://velkor.test/',
    'ftp://velkor.test/a/x1',
    '/a/x1',
    'x',
  ])
    expect(openPublicLink(other)).toBe(false);
  navigateTo.mockRestore();
  vi.unstubAllEnvs();
});
