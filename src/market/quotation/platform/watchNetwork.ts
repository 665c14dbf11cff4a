import { addEventListener, configure } from '@react-native-community/netinfo';

/** Watches the network state of the phone. Returns a function that describes it for reports. */
export const watchNetwork = (): (() => string) => {
  let description = '';
  // Disabled, as it would send requests to an external server.
  configure({ reachabilityShouldRun: () => false });
  addEventListener(({ type, isConnected }) => {
    description = `network: ${type}${isConnected === false ? ', not connected' : ''}`;
  });
  return () => description;
};
