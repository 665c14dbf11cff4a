import { useSyncExternalStore } from 'react';
import { AppStore, type Slice } from './store';

/** The current value of a slice; the view is drawn again when it changes. */
export const useSlice = <State>(slice: Slice<State>): State =>
  useSyncExternalStore(AppStore.subscribe, slice.read, slice.read);
