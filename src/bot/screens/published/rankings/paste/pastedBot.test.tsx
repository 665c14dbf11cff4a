/*
 * Checks `openPastedBot` together with the real link builder and deep links, from the pasted text
 * to the route and its parameters. Navigation is replaced by a spy, which only records the
 * arguments.
 */
import { expect, test, vi } from 'vitest';
import { enableDeepLinks } from '@/base/route/deepLinks';
import * as navigation from '@/base/route/navigation';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { publishedBotLink } from '@/share/links';
import { openPastedBot } from './pastedBot';

test('finds the link to a published bot in a shared message', () => {
  setDependenciesForTests('https://velkor.test');
  enableDeepLinks(
    new Map([
      ['BotFeedDetail', ['hmOrderId', 'hmOrderType']],
      ['SharedBot', ['shareId']],
      ['PreSignUpPage', []],
    ]),
  );
  // Without a mocked result the spy would still run the real navigation.
  const open = vi.spyOn(navigation, 'navigateTo').mockReturnValue();
  // "ANN" is the referral code of the user who shares the link.
  const link = publishedBotLink({ id: '12', type: 'grid_v5' }, 'ANN');
  // The full stop after the link belongs to the sentence, and must not end up in a parameter.
  expect(openPastedBot(`Calm waters gains 12% a year:\n${link}.`)).toBe(true);
  expect(openPastedBot('Look: https://velkor.test/s/s4x2?l=de')).toBe(true);
  // Compares all calls in order, so each of the two texts must navigate exactly once.
  expect(open.mock.calls).toEqual([
    ['BotFeedDetail', { hmOrderType: 'grid_v5', hmOrderId: '12' }],
    ['SharedBot', { shareId: 's4x2' }],
  ]);
  // Texts without a link to a bot, and links to other hosts.
  for (const text of [
    '',
    'copy_bot',
    'https://velkor.test/signUp?r=/copy_bot/',
    link.replace('velkor', 'evil'),
    'https://evil.test/s/s4x2',
  ])
    expect(openPastedBot(text)).toBe(false);
});
