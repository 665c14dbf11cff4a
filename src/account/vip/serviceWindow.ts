import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import {
  defineRecord,
  id,
  list,
  numberOrUndefined,
  optionalNested,
  text,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

interface Privilege {
  icon: string;
  title: string;
  subtitle?: string;
}

/** An individual offer for users with a high level. */
export interface VipOffer {
  /** `ratio`: from 0 to 1. */
  progress?: { text?: string; ratio?: number };
  privileges?: { title: string; items: Privilege[] }[];
  advisor?: { avatar: string; name: string; role: string };
  contacts?: { button_icon?: string; button_text: string; contact_uri: string }[];
  /** Name of the event that is reported when the user opens a contact. */
  popupTrackEvent?: string;
}

// `id()` reads any text that is "" if missing, `text()` one that is undefined.
const readPrivilege = defineRecord({ icon: id(), title: id(), subtitle: text() });

const readOffer: (response: unknown) => VipOffer = defineRecord({
  progress: optionalNested(defineRecord({ text: text(), ratio: numberOrUndefined() })),
  privileges: list(defineRecord({ title: id(), items: list(readPrivilege) })),
  advisor: optionalNested(defineRecord({ avatar: id(), name: id(), role: id() })),
  contacts: list(defineRecord({ button_icon: text(), button_text: id(), contact_uri: id() })),
  // The server uses camel case here. Without an argument, the field would be read from "popup_track_event".
  popupTrackEvent: text('popupTrackEvent'),
});

const serviceWindow = {
  key: ['vipServiceWindow'],
  // `null` for users without an offer, whose response is an empty record.
  queryFn: () =>
    Network.get({
      url: `${getHostConfig().kolTApi}/custom_service_window`,
      authType: AuthType.Access,
    }).pipe(map((response) => (Object.keys(toRecordOrEmpty(response)).length ? readOffer(response) : null))),
};

/** The offer for the signed-in user. Undefined for most users. */
export const useVipServiceInfo = () => {
  const { data, refetch } = useQuery({ ...serviceWindow, enabled: Boolean(useAccountInfoUserId()) });
  return { vipServiceInfo: data ?? undefined, refresh: () => void refetch() };
};
