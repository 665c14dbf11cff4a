import { expect, test } from 'vitest';
import { avatarAddress, avatarOrDefault, DEFAULT_AVATAR } from './avatarAddress';
import { getHostConfig } from './HostConfigManager';

test('a picture is told whole or as a path, and comes only from where nobody can change it', () => {
  const { avatarHost } = getHostConfig();
  const none = `${avatarHost}/${DEFAULT_AVATAR}`;
  const cases: [string | undefined, string | undefined][] = [
    ['7/a.png', `${avatarHost}/7/a.png`],
    [`${avatarHost}/7/a.png`, `${avatarHost}/7/a.png`],
    ['https://faces.example/a.png', 'https://faces.example/a.png'],
    ['http://faces.example/a.png', undefined],
    ['', undefined],
    [undefined, undefined],
  ];
  for (const [told, address] of cases) {
    expect(avatarAddress(told)).toBe(address);
    expect(avatarOrDefault(told)).toBe(address ?? none);
  }
});
