import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import {
  defineRecord,
  list,
  numberOrUndefined,
  optionalNested,
  text,
  textWithDefault,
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

const textOrEmpty = textWithDefault('');

const readPrivilege = defineRecord({ icon: textOrEmpty, title: textOrEmpty, subtitle: text() });

const readOffer: (response: unknown) => VipOffer = defineRecord({
  progress: optionalNested(defineRecord({ text: text(), ratio: numberOrUndefined() })),
  privileges: list(defineRecord({ title: textOrEmpty, items: list(readPrivilege) })),
  advisor: optionalNested(defineRecord({ avatar: textOrEmpty, name: textOrEmpty, role: textOrEmpty })),
  contacts: list(defineRecord({ button_icon: text(), button_text: textOrEmpty, contact_uri: textOrEmpty })),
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
