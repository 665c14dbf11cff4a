import { map } from 'rxjs';
import { defineRecord, id, requireList } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Network } from '@/network/request/Network';

const readTag = defineRecord({ type: id(), id: id(), text: id() });

/** Badges such as "New" on payment methods. `type`: the method, such as "card". `useWalletTags` selects the visible ones. */
export const getActivity = () =>
  Network.get({ url: `${getHostConfig().expressApiHost}/activity/tags` }).pipe(
    map((response) => ({ list: requireList(response, 'list').map(readTag) })),
  );
