import { getHostConfig } from './HostConfigManager';

const folder = () => `${getHostConfig().feedImageHost}common_s3_file/`;

/** URL of a JSON file that the exchange publishes for the app. */
export const staticFile = (name: string): string => `${folder()}${name}.json`;

/** Whether a URL is that of such a file, directly in the folder. */
export const isStaticFile = (url: string): boolean => {
  const { href } = new URL(url);
  return href.startsWith(folder()) && /^[\w-]+\.json$/.test(href.slice(folder().length));
};
