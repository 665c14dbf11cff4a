import { getHostConfig } from '@/network/host/HostConfigManager';

/** Strangers name their tokens' pictures: nobody on the way may put another one in its place. */
export const isSafePicture = (url: string): boolean =>
  url.startsWith('https://') || url.startsWith(`${getHostConfig().iconHost}/`);
