/*
 * Starts with false, then follows the system's setting until the component unmounts.
 */
import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';

/** Whether a screen reader is active. */
export const useScreenReader = () => {
  const [isOn, setOn] = useState(false);
  useEffect(() => {
    const listener = AccessibilityInfo.addEventListener('screenReaderChanged', setOn);
    // The event only reports changes, so the current state is asked for once.
    AccessibilityInfo.isScreenReaderEnabled().then(setOn, () => {});
    return () => listener.remove();
  }, []);
  return isOn;
};
