import type { Store } from './native/kept';

// Takes the place of `react-native-mmkv` in builds for the stand-in, which has no such library in its native half.

declare const phoneStore: Store;

export const createMMKV = (): Store => phoneStore;
