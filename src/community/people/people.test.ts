import { expect, test } from 'vitest';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { quoted } from './quoted';
import { trustedImageUrls } from './trustedImageUrls';

const apart = (name: string) => `\u2068${name}\u2069`;

test.each([
  ['Ann', apart('Ann')],
  ['  آن \n Tall ', apart('آن Tall')],
  // Marks that turn round what follows, and one that would end ours.
  ['Dax \u202EEarner\u2069', apart('Dax Earner')],
  ['👨‍👩‍👧 home', apart('👨‍👩‍👧 home')],
  ['x'.repeat(40), apart(`${'x'.repeat(31)}…`)],
  ['\u200B\u2067 \u202E', ''],
  // Letters that have no shape.
  ['\u3164\u2800', ''],
])('a name in a sentence stands for itself only: %j', (name, shown) => {
  expect(quoted(name)).toBe(shown);
});

test('pictures are shown from our own hosts only', () => {
  const own = `${getHostConfig().avatarHost}/a.png`;
  const { host } = new URL(own);
  const others = [
    `https://evil.example/${host}/a.png`,
    `https://${host}@evil.example/a.png`,
    'javascript:1',
    {},
  ];
  expect(trustedImageUrls([own, ...others, own])).toEqual([own]);
  expect(trustedImageUrls(Array.from({ length: 99 }, (_, i) => `${own}?${i}`))).toHaveLength(9);
  expect(trustedImageUrls(undefined)).toEqual([]);
});
