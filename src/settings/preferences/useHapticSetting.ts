import { useState } from 'react';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

const key = LocalStorageKey.KEY_APP_HAPTIC_FEEDBACK_OPEN;

const read = () => {
  let isOn = true;
  LocalStorage.getObject<boolean>(key, true).subscribe((stored) => {
    isOn = stored;
  });
  return isOn;
};

/** Whether the phone lets the user feel what happens. */
export const useHapticSetting = () => {
  const [isOn, setOn] = useState(read);
  const set = (next: boolean) => {
    LocalStorage.setObject(key, next);
    setOn(next);
  };
  return { isOn, set };
};
