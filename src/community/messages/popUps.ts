import { map, type Observable } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import {
  type Data,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { currentValueOf } from '@/network/store/currentValueOf';

interface PopUpAction {
  title: string;
  /** If omitted, the button only closes the pop-up. */
  url?: string;
}

/** A promotion in a dialog at the start of the app, shown once to each user. */
export interface PopUp extends ActivityContent {
  id: string;
  /** Milliseconds, as is `endTime`. 0 and `Infinity` if there is no limit. */
  startTime: number;
  endTime: number;
  /** At most two buttons. */
  actions: readonly PopUpAction[];
}

const toPopUp = (data: Data): PopUp[] => {
  const [id, content] = [toOptionalText(data.popup_id), readActivityContent(data)];
  if (!id || !content) return [];
  const actions = toRecordList(data.actions).flatMap(({ title, url }) => {
    const text = toOptionalText(title);
    return text ? [{ title: text, url: toOptionalText(url) }] : [];
  });
  return [
    {
      ...content,
      id,
      startTime: toNumberOrZero(toTimestamp(data.start_time)),
      endTime: toTimestamp(data.end_time) || Infinity,
      actions: actions.slice(0, 2),
    },
  ];
};

export const getPopupAds = ({
  authType,
  ...data
}: {
  authType: AuthType;
  app_lang: string;
}): Observable<PopUp[]> =>
  Network.get({ url: `${getHostConfig().kolTApi}/popup_ads`, data, authType }).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).list).flatMap(toPopUp)),
  );

const keyOf = (userId = '') => `popup_activities_shown_${userId}`;
const readShownIds = (userId?: string) =>
  currentValueOf(LocalStorage.getObject<string[]>(keyOf(userId))) ?? [];
/** Number of stored ids. Older pop-ups have ended by then. */
const maxStored = 50;

/** The first current pop-up that the user hasn't seen on this phone. */
export const findNextPopUp = (popUps: readonly PopUp[], userId?: string): PopUp | undefined => {
  const shownIds = readShownIds(userId);
  return popUps.find(
    ({ id, startTime, endTime }) => startTime <= now() && now() < endTime && !shownIds.includes(id),
  );
};

export const markPopUpShown = ({ id }: PopUp, userId?: string) =>
  LocalStorage.setObject(keyOf(userId), [id, ...readShownIds(userId)].slice(0, maxStored));
