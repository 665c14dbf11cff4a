/*
 * Holds the haptic setting in component state, read from storage at mount and written back on a
 * change.
 */
import { useState } from 'react';
import { LocalStorage } from '@/network/store/LocalStorage';
import { readNow } from '@/network/store/readNow';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

const key = LocalStorageKey.KEY_APP_HAPTIC_FEEDBACK_OPEN;

/**
 * Counts as on if no value is available at once.
 */
const read = () => readNow(LocalStorage.getObject<boolean>(key, true)) ?? true;

/** Whether the phone lets the user feel what happens. */
export const useHapticSetting = () => {
  // Passed uncalled, so React reads storage for the first render only.
  const [isOn, setOn] = useState(read);
  const set = (next: boolean) => {
    LocalStorage.setObject(key, next);
    setOn(next);
  };
  return { isOn, set };
};
