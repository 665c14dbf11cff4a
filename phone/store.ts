import type { Store } from './native/storedData';

// Replaces `react-native-mmkv` in builds for the engine, which has no native libraries.

/** Global that `native/storedData.ts` defines. Its data survives restarts of the app. */
declare const phoneStore: Store;

export const createMMKV = (): Store => phoneStore;
