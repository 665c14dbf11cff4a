import type { SignedDevice } from '@/account/signedIn/signedDevices';
import { useQuery } from '@/network/query/useQuery';
import { querySignedList } from './signedDeviceRequests';

interface DeviceList {
  /** The device of this sign-in, if any. */
  current_device: SignedDevice[];
  /** All other devices. */
  logged_device: SignedDevice[];
}

const emptyDeviceList: DeviceList = { current_device: [], logged_device: [] };

export const signedDevices = { key: ['signedDevices'], queryFn: querySignedList, staleTime: 0 };

/** Devices on which the account is signed in. Reloaded whenever `isActive` becomes true; the list is kept after an error. */
export const useSignedDevices = (isActive = true) => {
  const {
    data = emptyDeviceList,
    isLoading,
    isFetching,
    error,
    refetch,
  } = useQuery({ ...signedDevices, enabled: isActive });
  return { loading: isLoading, isFetching, deviceList: data, error, refresh: () => void refetch() };
};
