import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** The link's parameter for the code of a packet. Whoever has the code can take a share: no log shows it. */
export const getParticularRedPackageConfigName = () => 'gift_box_token' as const;

/** Codes have no signs that are easily mistaken for others. */
const sign = '[2-9A-HJ-NP-Z]';
const whole = new RegExp(`^${sign}{12}$`);
const inLink = new RegExp(`[?&]${getParticularRedPackageConfigName()}=(${sign}{12})(?![\\w-])`);

export const codeIsValid = (text: string): boolean => whole.test(text);

/** The code in what was typed, pasted or scanned: alone, or within a packet's link. */
export const findCode = (text: string): string | undefined => {
  const typed = text.replaceAll(/\s/g, '').toUpperCase();
  return codeIsValid(typed) ? typed : inLink.exec(text)?.[1];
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
