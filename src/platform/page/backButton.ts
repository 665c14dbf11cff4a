import { BackHandler } from 'react-native';

/** Hears the phone's back button before the pages do. A listener that returns true has dealt with it. */
export const onBackButton = (listener: () => boolean) => {
  const listening = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => listening.remove();
};
