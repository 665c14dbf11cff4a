import { expect, test } from 'vitest';
import { avatarAddress, avatarOrDefault, DEFAULT_AVATAR } from './avatarAddress';
import { getHostConfig } from './HostConfigManager';

test('accepts paths and secure URLs only', () => {
  const { avatarHost } = getHostConfig();
  const defaultAddress = `${avatarHost}/${DEFAULT_AVATAR}`;
  const cases: [string | undefined, string | undefined][] = [
    ['7/a.png', `${avatarHost}/7/a.png`],
    [`${avatarHost}/7/a.png`, `${avatarHost}/7/a.png`],
    ['https://faces.example/a.png', 'https://faces.example/a.png'],
    ['http://faces.example/a.png', undefined],
    ['', undefined],
    [undefined, undefined],
  ];
  for (const [avatar, address] of cases) {
    expect(avatarAddress(avatar)).toBe(address);
    expect(avatarOrDefault(avatar)).toBe(address ?? defaultAddress);
  }
});
