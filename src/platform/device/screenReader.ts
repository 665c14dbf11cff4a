import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Whether the phone reads its screen aloud. */
export const useScreenReader = () => {
  const [isOn, setOn] = useState(false);
  useEffect(() => {
    const listening = AccessibilityInfo.addEventListener('screenReaderChanged', setOn);
    AccessibilityInfo.isScreenReaderEnabled().then(setOn, () => {});
    return () => listening.remove();
  }, []);
  return isOn;
};
