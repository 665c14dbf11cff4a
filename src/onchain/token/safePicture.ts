import { getHostConfig } from '@/network/host/HostConfigManager';

/**
 * Image URLs are chosen by a token's creator. Only encrypted ones are loaded, so that no one can replace the image, and the
 * exchange's own icons, which the sandbox serves without encryption.
 */
export const isSafePicture = (url: string): boolean =>
  url.startsWith('https://') || url.startsWith(`${getHostConfig().iconHost}/`);
