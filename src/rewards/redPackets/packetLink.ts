import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { getHostConfig } from '@/network/host/HostConfigManager';

// A red packet is a gift of coins. Its sender shares a link or code, with which each recipient can take a share.

/** Name of the link parameter for the code of a packet. The code is enough to take a share, so it must never be logged. */
export const getParticularRedPackageConfigName = () => 'gift_box_token' as const;
const codeParameter = getParticularRedPackageConfigName();

const codeInLink = new RegExp(`[?&]${codeParameter}=([^&#\\s]+)`);

/** Only the server knows the format of codes. Texts with spaces, and links, are never codes. */
export const codeIsValid = (text: string): boolean => /^\S+$/.test(text) && !text.includes('://');

const decodeOrKeep = (text: string) => {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
};

/** Finds the code of a packet in a text that was typed, pasted or scanned: the code itself, or a link with it. */
export const findCode = (text: string): string | undefined => {
  const codeOfLink = codeInLink.exec(text)?.[1];
  if (codeOfLink !== undefined) return decodeOrKeep(codeOfLink);
  const typedCode = text.trim();
  return codeIsValid(typedCode) ? typedCode : undefined;
};

/** Link that opens a packet in the app. `referral` is the invitation code for users who sign up through it. */
export const redPacketShareLink = (token: string, referral = ''): string => {
  const { webHost } = getHostConfig();
  return buildVelkorLink({
    // This host's links open the app. Each edition of the app is built with its own.
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? webHost,
    // Opened instead if the app isn't installed.
    url: `${webHost}/red-packet`,
    referral,
    page: 'RedPacket',
    [codeParameter]: token,
  });
};
