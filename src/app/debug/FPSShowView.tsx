/*
 * Counts drawn frames and shows the rate above the page while the debug setting is on. The stored
 * value decides at the start, and events from the debug page change it afterwards.
 */
import { useEffect, useState } from 'react';
import { DeviceEventEmitter, StyleSheet, Text } from 'react-native';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';

const key = LocalStorageKey.KEY_DEBUG_SETTING_FPS_ENABLE;

const FpsCounter = () => {
  const [fps, setFps] = useState(0);
  useEffect(() => {
    let frames = 0;
    let since = performance.now();
    // The callback schedules itself again for each frame. Counts are kept in local variables, so
    // the view is drawn again about once a second instead of at every frame.
    let request = requestAnimationFrame(function count(time) {
      frames += 1;
      if (time - since >= 1000) {
        // Divides by the time that really passed, as a frame seldom ends exactly on the second: 58
        // frames in 1015 ms give 57.
        setFps(Math.round((frames * 1000) / (time - since)));
        frames = 0;
        since = time;
      }
      // Keeps the latest id, since the cleanup can cancel only a request that is still pending.
      request = requestAnimationFrame(count);
    });
    return () => cancelAnimationFrame(request);
  }, []);
  return <Text style={styles.counter}>{fps} FPS</Text>;
};

/** Frame rate counter, which can be enabled on the debug page. */
export const FPSShowView = () => {
  const [isOn, setOn] = useState(false);
  useEffect(() => {
    const storedSubscription = LocalStorage.getObject<boolean>(key).subscribe((stored) =>
      setOn(Boolean(stored)),
    );
    // The debug page emits each change as an event with the name of the key.
    const listener = DeviceEventEmitter.addListener(key, (next: unknown) => setOn(Boolean(next)));
    return () => {
      storedSubscription.unsubscribe();
      listener.remove();
    };
  }, []);
  // The counter is mounted only while enabled, so no frames are requested otherwise.
  return isOn && <FpsCounter />;
};

const styles = StyleSheet.create({
  counter: {
    position: 'absolute',
    top: 14,
    right: 8,
    paddingHorizontal: 6,
    paddingVertical: 2,
    fontSize: 11,
    fontVariant: ['tabular-nums'],
    color: '#ffffff',
    backgroundColor: '#292c33',
    pointerEvents: 'none',
  },
});
