import { getHostConfig } from './HostConfigManager';

/** URL of a JSON file that the exchange publishes for the app. */
export const staticFile = (name: string): string =>
  `${getHostConfig().feedImageHost}common_s3_file/${name}.json`;
