import { BackHandler } from 'react-native';

/** Calls `listener` before the pages handle the device's back button. It returns true to prevent their action. */
export const onBackButton = (listener: () => boolean) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
};
