/*
 * Keeps the device list in component state and loads it in an effect that depends on the flag and
 * a counter.
 */
import { type Dispatch, type SetStateAction, useEffect, useEffectEvent, useState } from 'react';
import type { SignedDevice } from '../../../manager/signedDevices';
import { querySignedList } from './signedDeviceRequests';

interface State {
  loading: boolean;
  deviceList: { current_device: SignedDevice[]; logged_device: SignedDevice[] };
}

const load = (setState: Dispatch<SetStateAction<State>>) => {
  // The old list stays in place while a new one loads.
  setState(({ deviceList }) => ({ deviceList, loading: true }));
  const query = querySignedList().subscribe({
    next: (deviceList) => setState({ deviceList, loading: false }),
    error: () => setState(({ deviceList }) => ({ deviceList, loading: false })),
  });
  // Used as the effect's cleanup: a late answer can't set state after unmounting or a newer load.
  return () => query.unsubscribe();
};

/**
 * Where the account is signed in, read whenever the flag turns on, and again with `refresh`. A failure leaves what is
 * known.
 */
export const useSignedDevices = (isActive = true): State & { refresh: () => void } => {
  const [state, setState] = useState<State>({
    loading: isActive,
    deviceList: { current_device: [], logged_device: [] },
  });
  // Raising the counter reruns the effect; while the flag is off, that loads nothing.
  const [tries, setTries] = useState(0);
  const start = useEffectEvent((_try: number) => load(setState));
  useEffect(() => (isActive ? start(tries) : undefined), [isActive, tries]);
  return { ...state, refresh: () => setTries(tries + 1) };
};
