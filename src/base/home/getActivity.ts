import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';

interface ActivityTag {
  type: string | number;
  id: string | number;
}

/** The tags of current activities, which pages show as badges. */
export const getActivity = () =>
  Network.get<{ list: ActivityTag[] }>({ url: `${getHostConfig().expressApiHost}/activity/tags` });
