import { map, type Observable } from 'rxjs';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import { type Data, dataOf, numberOf, recordsOf, textOf, timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';

interface PopUpAction {
  title: string;
  /** Without one, the button only closes. */
  url?: string;
}

/** An activity that is laid over the app, once for each user. */
export interface PopUp extends ActivityContent {
  id: string;
  startTime: number;
  endTime: number;
  /** At most two. */
  actions: readonly PopUpAction[];
}

const toPopUp = (data: Data): PopUp[] => {
  const [id, said] = [textOf(data.popup_id), readActivityContent(data)];
  if (!id || !said) return [];
  const actions = recordsOf(data.actions).flatMap(({ title, url }) => {
    const text = textOf(title);
    return text ? [{ title: text, url: textOf(url) }] : [];
  });
  return [
    {
      ...said,
      id,
      startTime: numberOf(timeOf(data.start_time)),
      endTime: timeOf(data.end_time) || Infinity,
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
    map((answer) => recordsOf(dataOf(answer).list).flatMap(toPopUp)),
  );

const keyOf = (userId = '') => `popup_activities_shown_${userId}`;
const shownTo = (userId?: string) => currentValueOf(LocalStorage.getObject<string[]>(keyOf(userId))) ?? [];
/** So many pop-ups are remembered as shown: an older one has ended by then, and never comes back. */
const remembered = 50;

/** The first one that is on now, and that this user hasn't seen on this phone. */
export const duePopUp = (popUps: readonly PopUp[], userId?: string): PopUp | undefined => {
  const shown = shownTo(userId);
  return popUps.find(
    ({ id, startTime, endTime }) => startTime <= now() && now() < endTime && !shown.includes(id),
  );
};

export const rememberPopUp = ({ id }: PopUp, userId?: string) =>
  LocalStorage.setObject(keyOf(userId), [id, ...shownTo(userId)].slice(0, remembered));
