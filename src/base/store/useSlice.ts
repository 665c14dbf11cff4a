import { useSyncExternalStore } from 'react';
import { AppStore, type Slice } from './store';

/** Returns the current state of a slice, and renders again when it changes. */
export const useSlice = <State>(slice: Slice<State>): State =>
  useSyncExternalStore(AppStore.subscribe, slice.read, slice.read);
