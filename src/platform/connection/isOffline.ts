import { fetch, NetInfoStateType } from '@react-native-community/netinfo';

/** Whether the phone is known to have no network at all. */
export const isOffline = async (): Promise<boolean> => (await fetch()).type === NetInfoStateType.none;
