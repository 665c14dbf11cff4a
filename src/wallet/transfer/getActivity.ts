import { map } from 'rxjs';
import { defineRecord, id, requireList } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';

const readTag = defineRecord({ type: id(), id: id(), text: id() });

/** Tags of current promotions, shown as badges. */
export const getActivity = () =>
  Network.get({ url: `${getHostConfig().expressApiHost}/activity/tags` }).pipe(
    map((response) => ({ list: requireList(response, 'list').map(readTag) })),
  );
