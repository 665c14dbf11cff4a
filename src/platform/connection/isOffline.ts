import { fetch, NetInfoStateType } from '@react-native-community/netinfo';

/** Whether the device is known to have no network connection. */
export const isOffline = async (): Promise<boolean> => (await fetch()).type === NetInfoStateType.none;
