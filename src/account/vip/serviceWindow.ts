import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { useAccountInfoUserId } from '../state/accountHooks';

interface Privilege {
  icon: string;
  title: string;
  subtitle?: string;
}

/** What the exchange offers a user of a high level, and who looks after them. */
export interface VipOffer {
  progress?: { text?: string; ratio?: number };
  privileges?: { title: string; items: Privilege[] }[];
  advisor?: { avatar: string; name: string; role: string };
  contacts?: { button_icon?: string; button_text: string; contact_uri: string }[];
  popupTrackEvent?: string;
}

const serviceWindow = {
  key: ['vipServiceWindow'],
  ask: () =>
    Network.get<VipOffer | null>({
      url: `${getHostConfig().kolTApi}/custom_service_window`,
      authType: AuthType.Access,
    }),
};

/** The offer for the signed-in user; nothing for most. */
export const useVipServiceInfo = () => {
  const { data, refetch } = useQuery({ ...serviceWindow, enabled: Boolean(useAccountInfoUserId()) });
  const vipServiceInfo = data && Object.keys(data).length ? data : undefined;
  return { vipServiceInfo, refresh: () => void refetch() };
};
