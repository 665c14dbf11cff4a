import NetInfo from '@react-native-community/netinfo';
import { useEffect } from 'react';
import { Log } from '@/network/log/Log';

/** Writes every change of the network into the log while the page is shown. */
export const useNetworkInfo = () => {
  useEffect(() => NetInfo.addEventListener((state) => Log.i('network info', state)), []);
};
