import { getHostConfig } from './HostConfigManager';

/** The address of a file that the exchange publishes for the app. */
export const staticFile = (name: string): string =>
  `${getHostConfig().feedImageHost}common_s3_file/${name}.json`;
