/*
 * Checks what is left of names and picture addresses that other users supply, with inputs made to
 * alter the surrounding sentence or to pass a foreign address off as the exchange's own.
 */
import { expect, test } from 'vitest';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { isolatedName } from './isolatedName';
import { trustedImageUrls } from './trustedImageUrls';

const isolated = (name: string) => `\u2068${name}\u2069`;

// Names may have 32 characters: of 40 letters, 31 remain, and the ellipsis is the 32nd.
test.each([
  ['Ann', isolated('Ann')],
  ['  آن \n Tall ', isolated('آن Tall')],
  // Contains marks that reverse the following text, and one that would end the isolation.
  ['Dax \u202EEarner\u2069', isolated('Dax Earner')],
  ['👨‍👩‍👧 home', isolated('👨‍👩‍👧 home')],
  ['x'.repeat(40), isolated(`${'x'.repeat(31)}…`)],
  ['\u200B\u2067 \u202E', ''],
  // Letters without a visible shape.
  ['\u3164\u2800', ''],
])('isolates the name %j from the surrounding sentence', (name, displayedName) => {
  expect(isolatedName(name)).toBe(displayedName);
});

test("accepts pictures from the exchange's own hosts only, and each of them once", () => {
  const ownAvatar = `${getHostConfig().avatarHost}/a.png`;
  const { host } = new URL(ownAvatar);
  // The first two contain the own host only as a path or a user name, so their origin is a
  // different one.
  const otherAvatars = [
    `https://evil.example/${host}/a.png`,
    `https://${host}@evil.example/a.png`,
    'javascript:1',
    {},
  ];
  // The own address is passed twice but returned once.
  expect(trustedImageUrls([ownAvatar, ...otherAvatars, ownAvatar])).toEqual([ownAvatar]);
  // The maximum for a post.
  expect(trustedImageUrls(Array.from({ length: 99 }, (_, i) => `${ownAvatar}?${i}`))).toHaveLength(9);
  expect(trustedImageUrls(undefined)).toEqual([]);
});
