import { getHostConfig } from './HostConfigManager';

/** The picture of a user who has none. */
export const DEFAULT_AVATAR = 'default/avatar.svg';

/**
 * Some servers tell a picture's whole address, others only its path on the host of such pictures. Whole ones may be strangers'
 * own: nobody on the way may put another picture in their place.
 */
export const avatarAddress = (avatar: string | undefined): string | undefined => {
  const { avatarHost } = getHostConfig();
  if (!avatar) return undefined;
  if (avatar.startsWith('https://') || avatar.startsWith(`${avatarHost}/`)) return avatar;
  return avatar.includes('://') ? undefined : `${avatarHost}/${avatar}`;
};

/** For who is always shown with a picture. */
export const avatarOrDefault = (avatar: string | undefined): string =>
  avatarAddress(avatar) ?? `${getHostConfig().avatarHost}/${DEFAULT_AVATAR}`;
