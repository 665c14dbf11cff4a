import { getHostConfig } from './HostConfigManager';

/** Path on the avatar host. */
export const DEFAULT_AVATAR = 'default/avatar.svg';

/**
 * Servers send either a full URL or a path on the avatar host. URLs of other hosts must be HTTPS, so that the image can't be
 * replaced.
 */
export const avatarAddress = (avatar: string | undefined): string | undefined => {
  const { avatarHost } = getHostConfig();
  if (!avatar) return undefined;
  if (avatar.startsWith('https://') || avatar.startsWith(`${avatarHost}/`)) return avatar;
  return avatar.includes('://') ? undefined : `${avatarHost}/${avatar}`;
};

/** Same as `avatarAddress`, with the default avatar if there is none. */
export const avatarOrDefault = (avatar: string | undefined): string =>
  avatarAddress(avatar) ?? `${getHostConfig().avatarHost}/${DEFAULT_AVATAR}`;
