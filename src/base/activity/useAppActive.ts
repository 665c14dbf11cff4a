/*
 * Offers the app's state to React as an external store, so that components render again when it
 * changes.
 */
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

const subscribe = (listener: () => void) => {
  const listening = AppState.addEventListener('change', listener);
  return () => listening.remove();
};
/**
 * The state `inactive` of iOS counts as false too.
 */
const isActive = () => AppState.currentState === 'active';

/** Whether the app is in the foreground. */
export const useAppActive = (): boolean => useSyncExternalStore(subscribe, isActive, isActive);
