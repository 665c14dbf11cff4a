import { BackHandler } from 'react-native';

/** Called before the pages handle the device's back button. Return true to prevent their action. */
export const onBackButton = (listener: () => boolean) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
};
