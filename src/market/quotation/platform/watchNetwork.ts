import { addEventListener, configure } from '@react-native-community/netinfo';

/** Follows the phone's network, and gives the way to describe it in a report. */
export const watchNetwork = (): (() => string) => {
  let description = '';
  // Whether a foreign server can be reached says nothing about ours.
  configure({ reachabilityShouldRun: () => false });
  addEventListener(({ type, isConnected }) => {
    description = `network: ${type}${isConnected === false ? ', not connected' : ''}`;
  });
  return () => description;
};
