import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** The link's parameter for the code of a packet. Whoever has the code can take a share: no log shows it. */
export const getParticularRedPackageConfigName = () => 'gift_box_token' as const;

const inLink = new RegExp(`[?&]${getParticularRedPackageConfigName()}=([^&#\\s]+)`);

/** The service alone knows what its codes look like. A blank, or an address, is in none. */
export const codeIsValid = (text: string): boolean => /^\S+$/.test(text) && !text.includes('://');

const decoded = (text: string) => {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
};

/** The code in what was typed, pasted or scanned: alone, or within a packet's link. It stays as it came. */
export const findCode = (text: string): string | undefined => {
  const linked = inLink.exec(text)?.[1];
  if (linked !== undefined) return decoded(linked);
  const typed = text.trim();
  return codeIsValid(typed) ? typed : undefined;
};

/** Opens a packet in the app. Whoever signs up from it is invited by whose code it carries. */
export const redPacketShareLink = (token: string, referral = ''): string => {
  const { webHost } = getHostConfig();
  return buildVelkorLink({
    // Each edition is built with a host of its own.
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? webHost,
    url: `${webHost}/red-packet`,
    referral,
    page: 'RedPacket',
    [getParticularRedPackageConfigName()]: token,
  });
};
