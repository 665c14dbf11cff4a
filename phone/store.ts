import type { Store } from './native/storedData';

// Replaces `react-native-mmkv` in builds for the engine, which has no native libraries.

declare const phoneStore: Store;

export const createMMKV = (): Store => phoneStore;
