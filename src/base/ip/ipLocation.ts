import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';

interface IpLocation {
  country_code?: string;
  region_code?: string;
  /** Server time of the response in milliseconds. */
  time?: number;
}

interface IpAvailableData {
  location?: IpLocation;
  [field: string]: unknown;
}

interface IpLocale {
  data?: { country_code?: string; city_name?: string };
}

export const updateIpAvailableDataActionType = actionName<IpAvailableData>('updateIpAvailableDataActionType');
const IP_LOCALE_DATA_CHANGED = actionName<IpLocale>('IP_LOCALE_DATA_CHANGED');

/** Location of the user's IP address, and which services are available there. */
export const ipAvailableData = defineSlice<IpAvailableData | null>('ipAvailableData', null, (state, action) =>
  isAction(action, updateIpAvailableDataActionType) ? action.data : state,
);

/** Country and city of the user's IP address, from another request than `ipAvailableData`, which has no city. */
export const ipLocale = defineSlice<IpLocale>('ipLocale', {}, (state, action) =>
  isAction(action, IP_LOCALE_DATA_CHANGED) ? action.data : state,
);

export const dispatchIPLocaleData = (value: IpLocale) => dispatch(IP_LOCALE_DATA_CHANGED, value);

const withoutTime = (data: IpAvailableData | null) =>
  JSON.stringify({ ...data, location: { ...data?.location, time: undefined } });

let stableValue: IpAvailableData | null = null;
let lastRead: IpAvailableData | null = null;

/** Returns the same object while only its time changes, so that views don't render again. */
const stableData = {
  read: () => {
    const latest = ipAvailableData.read();
    if (latest !== lastRead && withoutTime(latest) !== withoutTime(stableValue)) stableValue = latest;
    lastRead = latest;
    return stableValue;
  },
};

export const useIpAvailableData = () => useSlice(stableData);
export const useIpLocation = () => useIpAvailableData()?.location;
export const useIPLocale = () => useSlice(ipLocale).data;

/** Whether the user's IP address is in mainland China. False until its location is known. */
export const isInMainlandChina = (): boolean => {
  const { country_code, region_code = '' } = ipAvailableData.read()?.location ?? {};
  return country_code === 'CN' && !['TW', 'HK', 'MO'].includes(region_code);
};
